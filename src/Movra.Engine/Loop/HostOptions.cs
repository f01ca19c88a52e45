namespace Movra.Engine;

/// <summary>How a host runs and where it keeps its files.</summary>
public sealed record HostOptions
{
    public bool HasWindow { get; init; }

    /// <summary>The folder of the packed content that ships with the program.</summary>
    public string ContentFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>The folder for preferences, caches and whatever else the player's machine keeps.</summary>
    public string DataFolder { get; init; } = Path.Combine(Path.GetTempPath(), "movra-" + Environment.ProcessId);
}
