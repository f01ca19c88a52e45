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
        var options = new ProgramOptions(null, "");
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
        return options.DataFolder.Length > 0 ? options : options with { DataFolder = FindOwnFolder() };
    }

    /// <summary>
    /// The user's own. Where its place was missing, earlier versions kept the players in the folder that they were
    /// started from: it begins with a copy of those.
    /// </summary>
    private static string FindOwnFolder()
    {
        const string name = "Movra";
        var place = Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        var own = Path.Combine(place, name);
        if (Directory.Exists(own) || !File.Exists(Path.Combine(name, "secrets.key")))
            return own;
        try
        {
            var copy = own + ".new";
            if (Directory.Exists(copy))
                Directory.Delete(copy, recursive: true);
            Directory.CreateDirectory(copy);
            // A game that runs there keeps its lock to itself, which ends this.
            foreach (var file in Directory.GetFiles(name))
                File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
            Directory.Move(copy, own);
            return own;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return Path.GetFullPath(name);
        }
    }
}
