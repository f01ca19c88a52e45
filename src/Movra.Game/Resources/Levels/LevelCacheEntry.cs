namespace Movra.Game;

/// <summary>
/// A level that the player has left. Its static parts are kept inactive below the root object until the player returns.
/// </summary>
internal sealed class LevelCacheEntry(string levelName)
{
    private static readonly string[] s_staticParts = ["/Fx", "/FX", "/Static", "/HeroSpawnPoint"];

    private RenderSettings? m_lighting;

    public double touchTime { get; } = Time.Now;

    private string HolderName => "level_cache_" + levelName;

    public void Deactivate()
    {
        var holder = GlobalManager.root.CheckCreateChildObject(HolderName);
        var scenes = GameHost.Current.Scenes;
        foreach (var path in s_staticParts.Append($"/{levelName}_logic"))
        {
            if (scenes.Find(path) is not { } part)
                continue;
            part.SetActive(false);
            SceneObjectEx.SetParent(part, holder, resetLocal: false);
        }
        EngineObject.DestroyNow(scenes.Find("/EditorOnly"));
        EngineObject.DestroyNow(GlobalManager.sceneRoot);
        m_lighting = Lights.Current.Settings;
    }

    public void Activate()
    {
        if (GlobalManager.root.FindSubObject(HolderName) is not { } holder)
            return;
        foreach (var part in holder.GetSubObjects().ToList())
        {
            part.SetParent(null);
            part.SetActive(true);
        }
        if (m_lighting != null)
            Lights.Current.Settings = m_lighting;
    }

    public void Dispose()
    {
        Log.Info("destroy level cache " + levelName);
        EngineObject.DestroyNow(GlobalManager.root.FindSubObject(HolderName));
    }
}
