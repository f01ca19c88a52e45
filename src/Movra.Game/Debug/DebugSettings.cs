namespace Movra.Game;

/// <summary>
/// What the server configuration tells the developers' tools. Without "debug" none of them can be reached.
/// </summary>
public static class DebugSettings
{
    public static bool IsOn => ResourceManager.serverConfig.GetBool("debug");

    /// <summary>From the client's configuration where the server's is silent; empty when the tools are off.</summary>
    public static string Get(string name) =>
        IsOn ? ResourceManager.serverConfig.GetString(name, ResourceManager.clientConfig.GetString(name)) : "";

    /// <summary>Where test data is read from.</summary>
    public static string TestFile(string name) =>
        Path.Combine(DeviceInfo.Current.DataFolder, "src", "battle_report_test", name);

    /// <summary>
    /// Writes a text without its secrets into the data folder, under a name that no earlier file has.
    /// </summary>
    /// <returns>The file's path.</returns>
    public static string Save(string name, string text)
    {
        var stem = Path.Combine(
            Directory.CreateDirectory(Path.Combine(DeviceInfo.Current.DataFolder, "debug")).FullName, name);
        var path = stem + ".txt";
        for (var n = 2; File.Exists(path); n++)
            path = $"{stem}_{n}.txt";
        File.WriteAllText(path, Secrets.Mask(text));
        return path;
    }
}
