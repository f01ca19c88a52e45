namespace Movra.Game;

/// <summary>Knows by name what guides can ask the player to click, and does what their steps say.</summary>
public static partial class GuideActionManager
{
    private static readonly Dictionary<string, SceneObject> clickRectObj = [];

    /// <summary>The step that waits for the event "guide_action_run".</summary>
    public static GuideObj? waitGuideObj { get; set; }

    /// <summary>Heroes whom a level has brought and a guide has still to present, as texts by their keys.</summary>
    public static JsonTree s_add_hero_data { get; } = new();

    /// <summary>Forgets the targets of the player before.</summary>
    public static void Init() => clickRectObj.Clear();

    /// <summary>Names a target unless one of that name is shown.</summary>
    public static void AddClickRect(string key, SceneObject go)
    {
        if (Find(key) is not { ActiveInHierarchy: true })
            clickRectObj[key] = go;
    }

    public static void ForceAddClickRect(string key, SceneObject go) => clickRectObj[key] = go;

    public static void RemoveClickRect(string key) => clickRectObj.Remove(key);

    public static SceneObject? GetClickRect(string key)
    {
        if (!clickRectObj.ContainsKey(key))
            Log.Error("not find guide click rect:" + key);
        return Find(key);
    }

    private static SceneObject? Find(string key) =>
        clickRectObj.TryGetValue(key, out var go) && go != null && !go.IsDying ? go : null;
}
