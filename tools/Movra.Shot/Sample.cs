using System.Reflection;
using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Engine.Widgets;
using Movra.Game;
using JsonArray = System.Text.Json.Nodes.JsonArray;

namespace Movra.Shot;

/// <summary>The contents of a sample file, which describes how a screen is shown in its screenshot.</summary>
internal sealed class Sample(JsonObject json)
{
    public JsonObject? Args => json["args"] as JsonObject;

    /// <summary>Data that is added to the data of the player.</summary>
    public JsonObject? Player => json["player"] as JsonObject;

    /// <summary>
    /// The prepared starting state of the player, "mid" or "late". Null stands for a new player with the data of
    /// "player.json".
    /// </summary>
    public string? StartingState => (string?)json["stage"];

    /// <summary>The event that is running during the screenshot.</summary>
    public string? Event => (string?)json["during"];

    /// <summary>Additions to the server's configuration.</summary>
    public JsonTree Config => JsonTree.Parse(json["config"]?.ToJsonString()) ?? JsonTree.Empty;

    public bool IsOverTitle => (string?)json["over"] == "title";

    /// <summary>Whether the screen is shown over the city without the main screen.</summary>
    public bool IsOverScene => (string?)json["over"] == "scene";

    /// <summary>Whether the screen is shown over the battle for the player's next conquest level.</summary>
    public bool IsOverConquest => (string?)json["over"] == "conquest";

    /// <summary>Whether the screen is shown over a battle that previews the skills of heroes.</summary>
    public bool IsOverBattle => (string?)json["over"] == "battle";

    /// <summary>The seconds for which the game runs before the screenshot, and also after each click.</summary>
    public float Wait => (float?)json["wait"] ?? 1;

    public bool HasReplies => json["answers"] != null;

    /// <summary>
    /// Whether the screen stays open for only a few frames, which is too short to wait for the server.
    /// </summary>
    public bool IsShortLived => Wait < 0.1f;

    /// <summary>The files in the player's picture folder. The names of subfolders end with a slash.</summary>
    public IEnumerable<string> Pictures => json["pictures"]?.AsArray().Select(name => (string)name!) ?? [];

    /// <summary>
    /// The button that must become enabled before the screenshot, because the screen first does work that takes real
    /// time.
    /// </summary>
    public string? AwaitedButton => (string?)json["until"];

    /// <summary>
    /// The screen that opens this one, if it can't be opened directly. The arguments and clicks are then for the
    /// opener.
    /// </summary>
    public string? Opener => (string?)json["opener"];

    /// <summary>The building slot of the city that is tapped to open the screen.</summary>
    public string? Slot => (string?)json["slot"];

    /// <summary>The widgets that are clicked before the screenshot.</summary>
    public IEnumerable<string> Clicks => json["clicks"]?.AsArray().Select(path => (string)path!) ?? [];

    /// <summary>Messages of errors that are ignored.</summary>
    public IEnumerable<string> IgnoredErrors => json["fine"]?.AsArray().Select(text => (string)text!) ?? [];

    /// <summary>
    /// Adds the arguments that JSON can't contain: widgets of screens that are already open, and the positions of such
    /// widgets.
    /// </summary>
    public void AddWidgets(JsonTree arguments)
    {
        foreach (var (key, paths) in json["widgets"]?.AsObject() ?? [])
            arguments[key] = paths is JsonArray list ? list.Select(FindWidget).ToArray() : FindWidget(paths);
        foreach (var (key, path) in json["places"]?.AsObject() ?? [])
            arguments[key] = FindWidget(path).GetPosition();
    }

    /// <summary>
    /// Provides what the loopback server never sends: dispatches socket messages, calls methods of the screen, and sets
    /// the texts of labels.
    /// </summary>
    public void ApplyServerData(SceneObject screen)
    {
        foreach (var (name, message) in json["heard"]?.AsObject() ?? [])
        {
            var number = typeof(ZubMsgNo).GetField(name)
                ?? throw new InvalidDataException($"the sample contains the message {name}, which doesn't exist");
            GlobalManager.main_actor!.Need<ZubMsgDispatch>()
                .Dispatch((short)number.GetRawConstantValue()!, JsonTree.Parse(message!.ToJsonString())!);
        }
        var ui = screen.Need<XUI>();
        foreach (var (name, reply) in json["answers"]?.AsObject() ?? [])
        {
            var method = ui.GetType()
                .GetMethod(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                ?? throw new InvalidDataException($"the sample calls the method {name}, which doesn't exist");
            method.Invoke(ui, [JsonTree.Parse(reply!.ToJsonString())]);
        }
        foreach (var (path, text) in json["labels"]?.AsObject() ?? [])
            screen.GetWidget<Label>(path).Text = (string)text!;
    }

    private static SceneObject FindWidget(JsonNode? path) =>
        UIMgr.desktopRoot.FindDeep((string)path!)
        ?? throw new InvalidDataException($"the sample uses the widget {path}, which doesn't exist");
}
