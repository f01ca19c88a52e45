namespace Movra.Game;

/// <summary>What guides can ask the player to click, by name.</summary>
public static class GuideActionManager
{
    private static readonly Dictionary<string, SceneObject> s_targets = [];

    /// <summary>Names a target unless there is one of that name.</summary>
    public static void AddClickRect(string key, SceneObject go)
    {
        if (GetClickRect(key) == null)
            s_targets[key] = go;
    }

    public static void ForceAddClickRect(string key, SceneObject go) => s_targets[key] = go;

    public static SceneObject? GetClickRect(string key) => s_targets.TryGetValue(key, out var go) && go != null && !go.IsDying ? go : null;
}
