using System.Text;

namespace Movra.Game;

/// <summary>Keeps one loader for each content bundle, and unloads bundles that haven't been used for a while.</summary>
public sealed class AssetBundleManager : XSmartBehaviour
{
    // Fired when the loading of a bundle starts, succeeds and fails.
    public const string ABStartDownloadEventName = "ab_start_download";
    public const string ABStartDownloadSuccessEventName = "ab_start_success";
    public const string ABStartDownloadErrorEventName = "ab_start_error";

    /// <summary>Bundles that are never unloaded, because the game always needs them.</summary>
    private static readonly HashSet<string> shareBundleMap = ["script", "share_fx", "envsound", "shadow", "ui"];

    private readonly Dictionary<string, IWaitForLoadAssetBundle> m_bundleMap = [];
    private readonly List<IWaitForLoadAssetBundle> m_requestedBundles = [];
    // How many seconds a bundle has to be unused before it is unloaded.
    private float m_clearInterval;

    public static AssetBundleManager instance { get; private set; } = null!;

    /// <summary>
    /// Returns the loader of a bundle and starts it if necessary; null if there is no such bundle. Callers that keep
    /// the loader have to call <see cref="IWaitForLoadAssetBundle.IncRef"/>.
    /// </summary>
    public IWaitForLoadAssetBundle? LoadAssetBundleAsync(string bundle_name, bool silence = false)
    {
        var record = ResourceManager.GetBundleInfo(bundle_name);
        if (GetAssetBundle(bundle_name) is { } existing)
        {
            // Keep a loader that is in use, even if the server has published a new version of the bundle.
            if (existing.refCount > 0 || !existing.isLoadOver
                || existing.bundleInfo.GetString("hash") == record?.GetString("hash"))
                return existing;
            existing.Dispose();
            m_requestedBundles.Remove(existing);
        }
        if (record is null)
        {
            GlobalManager.LogError("fail to find bundle " + bundle_name);
            return null;
        }
        if (record.GetString("name").Length == 0)
            record.SetString("name", bundle_name);
        record.SetBool("silence", silence);
        var root = ResourceManager.bundleDownRootUrl;
        IWaitForLoadAssetBundle loader = Path.GetExtension(record.GetString("file")) == ".zip"
            ? new WaitForLoadZipAsset(root, record)
            : new WaitForLoadAssetBundle(root, record);
        m_bundleMap[bundle_name] = loader;
        m_requestedBundles.Add(loader);
        ResourceManager.ScheduleWaitForRequest(loader);
        return loader;
    }

    /// <summary>
    /// Returns the loader of the bundle that contains an asset, like <see cref="LoadAssetBundleAsync"/>. Null if no
    /// bundle is needed, because the asset came with the program.
    /// </summary>
    public IWaitForLoadAssetBundle? LoadBundleOfAsset(string res_path) =>
        ResourceManager.GetBundleNameByResPath(res_path) is { Length: > 0 } name && !IsAssetBundleCache(name)
            ? LoadAssetBundleAsync(name)
            : null;

    /// <summary>Returns the loader of a bundle that was requested before, unless it has failed.</summary>
    public IWaitForLoadAssetBundle? GetAssetBundle(string name) =>
        m_bundleMap.TryGetValue(name, out var loader) && loader.state != IWaitForLoad.STATE.ERROR ? loader : null;

    /// <summary>Whether the current version of a bundle came with the program.</summary>
    public bool IsAssetBundleCache(string name) =>
        ResourceManager.GetBundleInfo(name) is { } record
        && ResourceManager.clientConfig.GetString($"bundles.{name}.hash") is { Length: > 0 } hash
        && hash == record.GetString("hash");

    /// <summary>
    /// Returns the total size in bytes of the bundles whose loading started after the last <see
    /// cref="ClearWaitBundles"/>.
    /// </summary>
    public int GetAllBundleSize() => m_requestedBundles.Sum(static loader => loader.fileSize);

    /// <summary>Returns how many of the bytes counted by <see cref="GetAllBundleSize"/> have been loaded.</summary>
    public int GetLoadedBundleSize() =>
        m_requestedBundles.Sum(static loader =>
            loader.isLoadOver ? loader.fileSize : (int)(loader.fileSize * loader.progress));

    /// <summary>Removes all bundles from the displayed download progress. They continue loading.</summary>
    public void ClearWaitBundles() => m_requestedBundles.Clear();

    /// <param name="immediately">Whether to unload even bundles that were used recently.</param>
    public void UnloadUnusedBundles(bool immediately)
    {
        var unused =
            m_bundleMap.Where(b => !shareBundleMap.Contains(b.Key) && b.Value.refCount == 0 && b.Value.isLoadOver
                && (immediately || Time.Now - b.Value.lastAccessTime >= m_clearInterval / Time.Scale)).ToList();
        foreach (var (name, loader) in unused)
        {
            loader.Dispose();
            m_bundleMap.Remove(name);
            m_requestedBundles.Remove(loader);
            Log.Info("UnloadUnusedBundle:" + name);
        }
    }

    public void DumpBundleInfo()
    {
        var text = new StringBuilder().Append("asset bundle count ").Append(m_bundleMap.Count).AppendLine();
        foreach (var (name, loader) in m_bundleMap)
            text.AppendLine(CultureInfo.InvariantCulture,
                $"{name},{loader.refCount},{loader.state},{Time.Now - loader.lastAccessTime}s");
        Log.Info(text.ToString());
    }

    protected override void OnCreated() => instance = this;

    protected override void OnStart()
    {
        base.OnStart();
        m_clearInterval = 120;
    }
}
