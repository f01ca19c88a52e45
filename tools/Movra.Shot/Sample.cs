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

    /// <summary>Additional data of the player.</summary>
    public JsonObject? Player => json["player"] as JsonObject;

    /// <summary>How far the player has come, or null for the player in "player.json".</summary>
    public string? Stage => (string?)json["stage"];

    /// <summary>The event that is running.</summary>
    public string? Event => (string?)json["during"];

    /// <summary>Additions to the region's configuration.</summary>
    public JsonTree Config => JsonTree.Parse(json["config"]?.ToJsonString()) ?? JsonTree.Empty;

    public bool IsOverTitle => (string?)json["over"] == "title";

    /// <summary>Whether the screen is shown over the city without the main screen.</summary>
    public bool IsOverScene => (string?)json["over"] == "scene";

    /// <summary>Whether the screen is shown over the battle for the player's next conquest level.</summary>
    public bool IsOverConquest => (string?)json["over"] == "conquest";

    /// <summary>Whether the screen is shown over a battle that previews the skills of heroes.</summary>
    public bool IsOverBattle => (string?)json["over"] == "battle";

    /// <summary>The seconds from opening the screen to the screenshot.</summary>
    public float Wait => (float?)json["wait"] ?? 1;

    public bool HasAnswers => json["answers"] != null;

    /// <summary>
    /// Whether the screen is open for only a few frames. It would close itself while the game waits for the server.
    /// </summary>
    public bool IsShortLived => Wait < 0.1f;

    /// <summary>The contents of the player's picture folder. The names of folders end with a slash.</summary>
    public IEnumerable<string> Pictures => json["pictures"]?.AsArray().Select(name => (string)name!) ?? [];

    /// <summary>The button that must become enabled before the screenshot, after work that takes real time.</summary>
    public string? AwaitedButton => (string?)json["until"];

    /// <summary>The screen that gets the arguments and clicks instead, if only that screen can open this one.</summary>
    public string? Opener => (string?)json["opener"];

    /// <summary>The building slot of the city that is tapped to open the screen.</summary>
    public string? Slot => (string?)json["slot"];

    /// <summary>The widgets that are clicked before the screenshot.</summary>
    public IEnumerable<string> Clicks => json["clicks"]?.AsArray().Select(path => (string)path!) ?? [];

    /// <summary>Reported errors that are ignored.</summary>
    public IEnumerable<string> IgnoredFaults => json["fine"]?.AsArray().Select(text => (string)text!) ?? [];

    /// <summary>
    /// Adds the arguments that JSON can't contain: widgets of the screens below, and their positions.
    /// </summary>
    public void AddWidgets(JsonTree ps)
    {
        foreach (var (key, paths) in json["widgets"]?.AsObject() ?? [])
            ps[key] = paths is JsonArray list ? list.Select(Widget).ToArray() : Widget(paths);
        foreach (var (key, path) in json["places"]?.AsObject() ?? [])
            ps[key] = Widget(path).GetPosition();
    }

    /// <summary>
    /// Provides what the loopback server never sends: socket messages, arguments for methods of the screen, and texts
    /// of labels.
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
        foreach (var (name, answer) in json["answers"]?.AsObject() ?? [])
        {
            var method = ui.GetType()
                .GetMethod(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                ?? throw new InvalidDataException($"the sample calls the method {name}, which doesn't exist");
            method.Invoke(ui, [JsonTree.Parse(answer!.ToJsonString())]);
        }
        foreach (var (path, text) in json["labels"]?.AsObject() ?? [])
            screen.GetWidget<Label>(path).Text = (string)text!;
    }

    private static SceneObject Widget(JsonNode? path) =>
        UIMgr.desktopRoot.FindDeep((string)path!)
        ?? throw new InvalidDataException($"the sample uses the widget {path}, which doesn't exist");
}
