namespace Movra.Game;

/// <summary>Runs guide steps, and registers by name the objects that they can ask the player to click.</summary>
public static partial class GuideActionManager
{
    private static readonly Dictionary<string, SceneObject> s_clickTargets = [];

    /// <summary>The step that waits for the event "guide_action_run".</summary>
    public static GuideObj? waitGuideObj { get; set; }

    /// <summary>
    /// New heroes from the campaign that the guide hasn't shown to the player yet. Each value is a hero's data as JSON
    /// text.
    /// </summary>
    public static JsonTree s_add_hero_data { get; } = new();

    /// <summary>Removes the targets that belong to the previous player.</summary>
    public static void Init() => s_clickTargets.Clear();

    /// <summary>
    /// Registers an object that the player can be asked to click. Does nothing if an object with the same name is
    /// visible.
    /// </summary>
    public static void AddClickRect(string key, SceneObject target)
    {
        if (Find(key) is not { ActiveInHierarchy: true })
            s_clickTargets[key] = target;
    }

    public static void ForceAddClickRect(string key, SceneObject target) => s_clickTargets[key] = target;

    public static void RemoveClickRect(string key) => s_clickTargets.Remove(key);

    public static SceneObject? GetClickRect(string key)
    {
        if (!s_clickTargets.ContainsKey(key))
            Log.Error("not find guide click rect:" + key);
        return Find(key);
    }

    private static SceneObject? Find(string key) =>
        s_clickTargets.TryGetValue(key, out var target) && target != null && !target.IsBeingDestroyed ? target : null;
}
