namespace Movra.Game;

/// <summary>
/// Settings of the debugging tools. The tools are only available if the server configuration contains "debug".
/// </summary>
public static class DebugSettings
{
    public static bool IsOn => ResourceManager.serverConfig.GetBool("debug");

    /// <summary>
    /// Returns a setting from the server's configuration or, if it isn't there, the client's. Returns an empty string
    /// if the tools are unavailable.
    /// </summary>
    public static string Get(string name) =>
        IsOn ? ResourceManager.serverConfig.GetString(name, ResourceManager.clientConfig.GetString(name)) : "";

    /// <summary>Returns the path of a file with test data.</summary>
    public static string GetTestFilePath(string name) =>
        Path.Combine(DeviceInfo.Current.DataFolder, "src", "battle_report_test", name);

    /// <summary>
    /// Saves a text in the data folder, with passwords and tokens masked. Existing files aren't overwritten.
    /// </summary>
    /// <returns>The path of the new file.</returns>
    public static string Save(string name, string text)
    {
        var pathWithoutExtension = Path.Combine(
            Directory.CreateDirectory(Path.Combine(DeviceInfo.Current.DataFolder, "debug")).FullName, name);
        var path = pathWithoutExtension + ".txt";
        for (var n = 2; File.Exists(path); n++)
            path = $"{pathWithoutExtension}_{n}.txt";
        File.WriteAllText(path, Secrets.Mask(text));
        return path;
    }
}
