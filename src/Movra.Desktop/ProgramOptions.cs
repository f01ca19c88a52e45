using Movra.Engine.Web;

namespace Movra.Desktop;

/// <summary>The options from the command line.</summary>
/// <param name="Server">URL of the game server, or null to start the built-in server.</param>
/// <param name="DataFolder">Folder for preferences, caches and the built-in server's database.</param>
/// <param name="VerifyFile">Settings file for checking the results of battles for a game server, or null to play the
/// game.</param>
public sealed record ProgramOptions(Uri? Server, string DataFolder, string? VerifyFile = null)
{
    public const string Usage = """
        Usage: movra [--server URL] [--data FOLDER] [--settings JSON] [--verify FILE]
          --server URL     plays on this game server: https://HOST[:PORT]/, or http:// for a server on this computer
          --data FOLDER    keeps your progress and preferences in this folder
          --settings JSON  changes the server configuration, for example '{"debug": true}'
          --verify FILE    checks battles for a game server, with the settings in this file, instead of starting the game
        """;

    /// <summary>A JSON object whose members override the server configuration.</summary>
    public string ServerConfigOverrides { get; init; } = "{}";

    public static ProgramOptions? Parse(string[] args)
    {
        // The user's own folder for program data, which may not exist yet.
        var userFolder = Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        var options = new ProgramOptions(null, Path.Combine(userFolder, "Movra"));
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
                    options = options with { VerifyFile = value };
                    break;
                case "--settings" when Movra.Game.JsonTree.Parse(value) is { } settings:
                    options = options with { ServerConfigOverrides = settings.ToString() };
                    break;
                default:
                    return null;
            }
        }
        return options;
    }
}
