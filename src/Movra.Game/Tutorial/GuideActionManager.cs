namespace Movra.Game;

/// <summary>What guides can ask the player to click, by name.</summary>
public static class GuideActionManager
{
    private static readonly Dictionary<string, SceneObject> s_targets = [];

    /// <summary>The step of a guide that waits for the event "guide_action_run".</summary>
    public static JsonTree? waitGuideObj { get; set; }

    /// <summary>Heroes whom a level has brought and a guide has still to present, as texts by their keys.</summary>
    public static JsonTree s_add_hero_data { get; } = new();

    /// <summary>Forgets the targets of the player before.</summary>
    public static void Init() => s_targets.Clear();

    /// <summary>Runs a step of a guide by its "action".</summary>
    public static void Run(JsonTree step) => Log.Warning($"guides have no action \"{step.GetString("action")}\"");

    /// <summary>Names a target unless there is one of that name.</summary>
    public static void AddClickRect(string key, SceneObject go)
    {
        if (GetClickRect(key) == null)
            s_targets[key] = go;
    }

    public static void ForceAddClickRect(string key, SceneObject go) => s_targets[key] = go;

    public static void RemoveClickRect(string key) => s_targets.Remove(key);

    public static SceneObject? GetClickRect(string key) => s_targets.TryGetValue(key, out var go) && go != null && !go.IsDying ? go : null;
}
