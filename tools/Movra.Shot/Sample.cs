using System.Reflection;
using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Engine.Widgets;
using Movra.Game;
using JsonArray = System.Text.Json.Nodes.JsonArray;

namespace Movra.Shot;

/// <summary>How one screen is shown for its picture.</summary>
internal sealed class Sample(JsonObject json)
{
    public JsonObject? Args => json["args"] as JsonObject;

    /// <summary>What the player has besides the usual.</summary>
    public JsonObject? Player => json["player"] as JsonObject;

    /// <summary>How far the player has come; without it he is the one of "player.json".</summary>
    public string? Stage => (string?)json["stage"];

    /// <summary>The event of the server's calendar that runs.</summary>
    public string? During => (string?)json["during"];

    /// <summary>What the region's configuration has besides the usual.</summary>
    public JsonTree Config => JsonTree.Parse(json["config"]?.ToJsonString()) ?? JsonTree.Empty;

    public bool IsOverTitle => (string?)json["over"] == "title";

    /// <summary>Over the city without the main screen.</summary>
    public bool IsOverScene => (string?)json["over"] == "scene";

    /// <summary>Over the battle of the player's next conquest level.</summary>
    public bool IsOverConquest => (string?)json["over"] == "conquest";

    /// <summary>Over a battle in which heroes show their skills.</summary>
    public bool IsOverBattle => (string?)json["over"] == "battle";

    /// <summary>The seconds from the opening to the picture.</summary>
    public float Wait => (float?)json["wait"] ?? 1;

    public bool HasAnswers => json["answers"] != null;

    /// <summary>The screen stays for a few frames only, which waiting for the server would use up.</summary>
    public bool IsFleeting => Wait < 0.1f;

    /// <summary>What is in the player's folder of pictures; the name of a folder ends in a slash.</summary>
    public IEnumerable<string> Pictures => json["pictures"]?.AsArray().Select(name => (string)name!) ?? [];

    /// <summary>A button that has to be enabled first, by work that takes real time.</summary>
    public string? Until => (string?)json["until"];

    /// <summary>The screen that gets the arguments and the clicks, for one that only another screen can open.</summary>
    public string? Opener => (string?)json["opener"];

    /// <summary>The slot of the city whose tap opens the screen.</summary>
    public string? Slot => (string?)json["slot"];

    /// <summary>The widgets of the screen that are clicked before the picture.</summary>
    public IEnumerable<string> Clicks => json["clicks"]?.AsArray().Select(path => (string)path!) ?? [];

    /// <summary>Complaints that don't count.</summary>
    public IEnumerable<string> IgnoredFaults => json["fine"]?.AsArray().Select(text => (string)text!) ?? [];

    /// <summary>Adds the arguments that no text can hold: widgets of the screens below, and where they are.</summary>
    public void AddWidgets(JsonTree ps)
    {
        foreach (var (key, paths) in json["widgets"]?.AsObject() ?? [])
            ps[key] = paths is JsonArray list ? list.Select(Widget).ToArray() : Widget(paths);
        foreach (var (key, path) in json["places"]?.AsObject() ?? [])
            ps[key] = Widget(path).GetPosition();
    }

    /// <summary>
    /// Gives the screen what the game's own server never sends: messages of the socket, answers for its methods, and
    /// texts for its labels.
    /// </summary>
    public void Pretend(SceneObject screen)
    {
        foreach (var (name, message) in json["heard"]?.AsObject() ?? [])
        {
            var number = typeof(ZubMsgNo).GetField(name)
                ?? throw new InvalidDataException($"a sample hears {name}, which isn't there");
            GlobalManager.main_actor!.Need<ZubMsgDispatch>()
                .Dispatch((short)number.GetRawConstantValue()!, JsonTree.Parse(message!.ToJsonString())!);
        }
        var ui = screen.Need<XUI>();
        foreach (var (name, answer) in json["answers"]?.AsObject() ?? [])
        {
            var method = ui.GetType()
                .GetMethod(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                ?? throw new InvalidDataException($"a sample answers {name}, which isn't there");
            method.Invoke(ui, [JsonTree.Parse(answer!.ToJsonString())]);
        }
        foreach (var (path, text) in json["labels"]?.AsObject() ?? [])
            screen.GetWidget<Label>(path).Text = (string)text!;
    }

    private static SceneObject Widget(JsonNode? path) =>
        UIMgr.desktopRoot.FindDeep((string)path!)
        ?? throw new InvalidDataException($"a sample names the widget {path}, which isn't there");
}
