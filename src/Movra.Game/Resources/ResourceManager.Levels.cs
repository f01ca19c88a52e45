namespace Movra.Game;

// Loads levels, and caches those that the player has left.
public partial class ResourceManager
{
    private static readonly Dictionary<string, LevelCacheEntry> m_levelCache = [];

    public static WaitForLoadLevel LoadLevelAsync(string path, ILoadLevelCallback? objectLoader, LoadCallback? onLoaded,
        JsonTree parameters)
    {
        var load = new WaitForLoadLevel(path, objectLoader, onLoaded, parameters);
        ScheduleWaitForRequest(load);
        return load;
    }

    public static bool IsLevelCache(string levelName) => m_levelCache.ContainsKey(levelName);

    /// <summary>Moves the static parts of a level to the cache. It must still be the current level.</summary>
    public static void AddLevelToCache(string levelName)
    {
        var entry = new LevelCacheEntry(levelName);
        m_levelCache[levelName] = entry;
        entry.Deactivate();
    }

    /// <summary>Restores the cached parts of a level; returns false if the level isn't cached.</summary>
    public static bool LoadLevelFromCache(string levelName)
    {
        if (!m_levelCache.Remove(levelName, out var entry))
            return false;
        entry.Activate();
        return true;
    }

    public static void DestroyLevelFromCache(string levelName)
    {
        if (m_levelCache.Remove(levelName, out var entry))
            entry.Dispose();
    }

    private static void UnloadUnUsedLevelCache(bool immediately)
    {
        var idle = m_levelCache.Where(e => immediately || IsIdle(e.Value.touchTime)).Select(static e => e.Key).ToList();
        if (idle.Count == 0)
            return;
        idle.ForEach(DestroyLevelFromCache);
        Log.Info($"#loadlevel# unload level cache count {idle.Count}");
    }
}
