namespace Movra.Game;

// Finds assets by their path: first in the cache, then in loaded bundles, then among those that came with the program.
public partial class ResourceManager
{
    private static readonly Dictionary<(string Path, Type Type), AssetCacheEntry> m_assetCache = [];

    /// <summary>Returns an asset that is available at once, or null. Never starts loading a bundle.</summary>
    /// <param name="ignoreBundleLoad">Whether to return the version that came with the program while the asset's bundle
    /// is still loading.</param>
    public static T? Load<T>(string res_path, bool ignoreBundleLoad = false) where T : Asset
    {
        if (FindCached<T>(res_path) is { } cached)
            return cached;
        var bundle = GetBundleNameByResPath(res_path);
        var loader = bundle.Length > 0 ? AssetBundleManager.instance.GetAssetBundle(bundle) : null;
        T? asset = null;
        if (loader != null && (!ignoreBundleLoad || loader.isLoadOver))
            asset = loader.LoadAsset<T>(res_path);
        if (typeof(T) == typeof(ZipText) || typeof(T) == typeof(ZipBinary))
            return asset ?? FindTable<T>(res_path, bundle) as T;
        asset ??= AssetStore.Current.Load<T>(res_path);
        if (asset != null)
            m_assetCache[(res_path, typeof(T))] = new AssetCacheEntry(asset);
        // Don't report an asset as missing while its bundle isn't loaded.
        else if (typeof(T) != typeof(AudioClip) && (bundle.Length == 0 || loader?.isLoadOver == true))
            Log.Warning($"fail to load prefab {res_path},{typeof(T).Name}");
        return asset;
    }

    /// <summary>
    /// Loads an asset and its bundle. The routine's result is the asset, or null if the asset is missing.
    /// </summary>
    public static IEnumerator LoadAssetAsync<T>(string res_path) where T : Asset
    {
        if (FindCached<T>(res_path) is { } cached)
        {
            yield return cached;
            yield break;
        }
        using var load = new WaitForLoadAsset<T>(res_path);
        ScheduleWaitForRequest(load);
        if (!load.isLoadOver)
            yield return load;
        var asset = load.GetObject();
        m_assetCache[(res_path, typeof(T))] = new AssetCacheEntry(asset);
        yield return asset;
    }

    public static bool IsAssetCache<T>(string resPath) where T : Asset => FindCached<T>(resPath) != null;

    public static void DestroyAssetCache<T>(string res_path) where T : Asset =>
        m_assetCache.Remove((res_path, typeof(T)));

    public static Texture? LoadTexture(string path) => Load<Texture>(path);

    public static Material? LoadMaterial(string path) => Load<Material>(path);

    public static AudioClip? LoadAudioClip(string path) => Load<AudioClip>(path);

    public static Font? LoadFont(string path)
    {
        Log.Info("load font :" + path);
        return Load<Font>(path);
    }

    public static string LoadTextAsset(string path) => LogIfMissing(path, Load<TextAsset>(path)?.Text) ?? "";

    /// <summary>Returns the text of a table; empty if there is no such table.</summary>
    public static string LoadTextFromZip(string path) => LogIfMissing(path, Load<ZipText>(path)?.text) ?? "";

    /// <summary>Returns the bytes of a binary table; null if there is no such table.</summary>
    public static byte[]? LoadBytesFromZip(string path) => LogIfMissing(path, Load<ZipBinary>(path)?.bytes);

    private static void UnloadUnUsedAssetCache(bool immediately)
    {
        var idle = m_assetCache.Where(e => immediately || IsIdle(e.Value.touchTime)).Select(static e => e.Key).ToList();
        if (idle.Count == 0)
            return;
        // If there are many, keep a third for the next call, because removing all at once would cause a delay.
        var count = immediately || idle.Count < 10 ? idle.Count : idle.Count * 2 / 3;
        foreach (var key in idle.Take(count))
            m_assetCache.Remove(key);
        Log.Info($"#loadres# destroy {count} assets.asset cache count {m_assetCache.Count}");
    }

    private static bool IsIdle(double lastUseTime) =>
        Time.Now - lastUseTime > GlobalManager.defaultCacheClearInterval / Time.Scale;

    private static T? FindCached<T>(string path) where T : Asset
    {
        if (!m_assetCache.TryGetValue((path, typeof(T)), out var entry))
            return null;
        entry.touchTime = Time.Now;
        return entry.obj != null ? (T)entry.obj : null;
    }

    /// <summary>
    /// Returns a table that came with the program. Before the manifests are loaded, it isn't known whether a table
    /// belongs to the rules or to a language, so several folders are searched.
    /// </summary>
    private static Asset? FindTable<T>(string path, string bundle) where T : Asset
    {
        string[] folders = bundle == "script"
            ? ["config/"]
            : typeof(T) == typeof(ZipText) ? ["localization/", "config/"] : ["config/", ""];
        foreach (var folder in folders)
            if (AssetStore.Current.Load<TextAsset>(folder + path) is { } table)
                return typeof(T) == typeof(ZipText)
                    ? new ZipText { text = table.Text }
                    : new ZipBinary { bytes = table.Bytes };
        return null;
    }

    private static T? LogIfMissing<T>(string path, T? content) where T : class
    {
        if (content is null or "")
            Log.Info("fail to find resource " + path);
        return content;
    }
}
