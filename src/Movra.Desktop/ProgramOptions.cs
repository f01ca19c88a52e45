using Movra.Engine.Web;

namespace Movra.Desktop;

/// <summary>What the command line says.</summary>
/// <param name="Server">The game server; null for one within the program.</param>
/// <param name="DataFolder">
/// Where the player's machine keeps preferences, caches and the players of its own server.
/// </param>
/// <param name="Verify">
/// The settings with which the program checks battles for a server instead of being played.
/// </param>
public sealed record ProgramOptions(Uri? Server, string DataFolder, string? Verify = null)
{
    public const string Usage =
        "Usage: movra [--server https://HOST[:PORT]/] [--data FOLDER] [--settings JSON] [--verify SETTINGS.json]\n"
            + "A server on this machine may be named by http:// too.";

    /// <summary>A JSON object that is laid over the server configuration.</summary>
    public string Settings { get; init; } = "{}";

    public static ProgramOptions? Read(string[] args)
    {
        // The user's own place, which may not be there yet.
        var own = Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        var options = new ProgramOptions(null, Path.Combine(own, "Movra"));
        for (var i = 0; i < args.Length; i += 2)
        {
            var value = i + 1 < args.Length ? args[i + 1] : "";
            switch (args[i])
            {
                case "--server" when Uri.TryCreate(value.TrimEnd('/') + "/", UriKind.Absolute, out var url)
                    && WebRequest.IsConfidential(url):
                    options = options with { Server = url };
                    break;
                case "--data" when value.Length > 0:
                    options = options with { DataFolder = Path.GetFullPath(value) };
                    break;
                case "--verify" when File.Exists(value):
                    options = options with { Verify = value };
                    break;
                case "--settings" when Movra.Game.JsonTree.Parse(value) is { } settings:
                    options = options with { Settings = settings.ToString() };
                    break;
                default:
                    return null;
            }
        }
        return options;
    }
}
