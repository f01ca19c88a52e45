namespace Movra.Engine;

/// <summary>Options of a <see cref="GameHost"/>: whether it has a window, and where its files are.</summary>
public sealed record HostOptions
{
    public bool HasWindow { get; init; }

    /// <summary>The folder of the packed content that ships with the program.</summary>
    public string ContentFolder { get; init; } = FindContent();

    /// <summary>The folder for preferences, caches and other data on the player's machine.</summary>
    public string DataFolder { get; init; } = Path.Combine(Path.GetTempPath(), "movra-" + Environment.ProcessId);

    // Finds the content beside an installed program or, in a development build, in a parent folder.
    private static string FindContent()
    {
        var installed = Path.Combine(AppContext.BaseDirectory, "content");
        for (var folder = Directory.GetParent(installed); folder != null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "content", "builtin") is var built && Directory.Exists(built))
                return built;
        return installed;
    }
}
