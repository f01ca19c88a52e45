namespace Movra.Game;

// Assets by resource path: from the cache, from a bundle that is loaded, else from what came with the program.
public partial class ResourceManager
{
    private static readonly Dictionary<(string Path, Type Type), AssetCacheEntry> m_assetCache = [];

    /// <summary>An asset that can be had at once, or null. It never starts loading a bundle.</summary>
    /// <param name="ignoreBundleLoad">Takes what came with the program while the bundle is on its way.</param>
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
        // What its bundle has yet to bring isn't missing.
        else if (typeof(T) != typeof(AudioClip) && (bundle.Length == 0 || loader?.isLoadOver == true))
            Log.Warning($"fail to load prefab {res_path},{typeof(T).Name}");
        return asset;
    }

    /// <summary>A step routine whose result is the asset, brought with its bundle; none when it is missing.</summary>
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

    public static string LoadTextAsset(string path) => Found(path, Load<TextAsset>(path)?.Text) ?? "";

    /// <summary>The text of a table; empty when there is none.</summary>
    public static string LoadTextFromZip(string path) => Found(path, Load<ZipText>(path)?.text) ?? "";

    /// <summary>The bytes of a binary table.</summary>
    public static byte[]? LoadBytesFromZip(string path) => Found(path, Load<ZipBinary>(path)?.bytes);

    private static void UnloadUnUsedAssetCache(bool immediately)
    {
        var idle = m_assetCache.Where(e => immediately || IsIdle(e.Value.touchTime)).Select(static e => e.Key).ToList();
        if (idle.Count == 0)
            return;
        // Many at once would be noticed, so some wait for the next time.
        var count = immediately || idle.Count < 10 ? idle.Count : idle.Count * 2 / 3;
        foreach (var key in idle.Take(count))
            m_assetCache.Remove(key);
        Log.Info($"#loadres# destroy {count} assets.asset cache count {m_assetCache.Count}");
    }

    private static bool IsIdle(double since) => Time.Now - since > GlobalManager.defaultCacheClearInterval / Time.Scale;

    private static T? FindCached<T>(string path) where T : Asset
    {
        if (!m_assetCache.TryGetValue((path, typeof(T)), out var entry))
            return null;
        entry.touchTime = Time.Now;
        return entry.obj != null ? (T)entry.obj : null;
    }

    /// <summary>Some tables are asked for before the manifests tell the rules from the languages.</summary>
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

    private static T? Found<T>(string path, T? content) where T : class
    {
        if (content is null or "")
            Log.Info("fail to find resource " + path);
        return content;
    }
}
