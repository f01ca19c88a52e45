namespace Movra.Engine;

/// <summary>How a host runs and where it keeps its files.</summary>
public sealed record HostOptions
{
    public bool HasWindow { get; init; }

    /// <summary>The folder of the packed content that ships with the program.</summary>
    public string ContentFolder { get; init; } = FindContent();

    /// <summary>The folder for preferences, caches and whatever else the player's machine keeps.</summary>
    public string DataFolder { get; init; } = Path.Combine(Path.GetTempPath(), "movra-" + Environment.ProcessId);

    // Beside the program where it is installed, among the build's results in a checkout.
    private static string FindContent()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        for (var folder = Directory.GetParent(beside); folder != null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "content", "builtin") is var built && Directory.Exists(built))
                return built;
        return beside;
    }
}
