using System.Text;

namespace Movra.Game;

/// <summary>Keeps one loader for each content bundle and unloads those that nobody has used for a while.</summary>
public sealed class AssetBundleManager : XSmartBehaviour
{
    public const string ABStartDownloadEventName = "ab_start_download";
    public const string ABStartDownloadSuccessEventName = "ab_start_success";
    public const string ABStartDownloadErrorEventName = "ab_start_error";

    /// <summary>Used all the time: these stay for the whole run.</summary>
    private static readonly HashSet<string> shareBundleMap = ["script", "share_fx", "envsound", "shadow", "ui"];

    private readonly Dictionary<string, IWaitForLoadAssetBundle> m_bundleMap = [];
    private readonly List<IWaitForLoadAssetBundle> m_waiting = [];
    private float m_clearInterval;

    public static AssetBundleManager instance { get; private set; } = null!;

    /// <summary>
    /// The loader of a bundle, started if need be; null when there is no such bundle. Whoever keeps it calls
    /// <see cref="IWaitForLoadAssetBundle.IncRef"/>.
    /// </summary>
    public IWaitForLoadAssetBundle? LoadAssetBundleAsync(string bundle_name, bool silence = false)
    {
        var record = ResourceManager.GetBundleInfo(bundle_name);
        if (GetAssetBundle(bundle_name) is { } known)
        {
            // The server may have had a new version since; whoever holds the old one keeps it.
            if (known.refCount > 0 || !known.isLoadOver
                || known.bundleInfo.GetString("hash") == record?.GetString("hash"))
                return known;
            known.Dispose();
            m_waiting.Remove(known);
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
        m_waiting.Add(loader);
        ResourceManager.ScheduleWaitForRequest(loader);
        return loader;
    }

    /// <summary>
    /// As <see cref="LoadAssetBundleAsync"/>, for the bundle that has to come with an asset; null when none has.
    /// </summary>
    public IWaitForLoadAssetBundle? LoadBundleOf(string res_path) =>
        ResourceManager.GetBundleNameByResPath(res_path) is { Length: > 0 } name && !IsAssetBundleCache(name)
            ? LoadAssetBundleAsync(name)
            : null;

    /// <summary>The loader of a bundle that was asked for before and hasn't failed.</summary>
    public IWaitForLoadAssetBundle? GetAssetBundle(string name) =>
        m_bundleMap.TryGetValue(name, out var loader) && loader.state != IWaitForLoad.STATE.ERROR ? loader : null;

    /// <summary>Whether the program came with the bundle in the version that the server names.</summary>
    public bool IsAssetBundleCache(string name) =>
        ResourceManager.GetBundleInfo(name) is { } record
        && ResourceManager.clientConfig.GetString($"bundles.{name}.hash") is { Length: > 0 } hash
        && hash == record.GetString("hash");

    /// <summary>The bytes of all bundles that were asked for since the player looked last.</summary>
    public int GetAllBundleSize() => m_waiting.Sum(static loader => loader.fileSize);

    /// <summary>How many of them are there.</summary>
    public int GetLoadedBundleSize() =>
        m_waiting.Sum(static loader => loader.isLoadOver ? loader.fileSize : (int)(loader.fileSize * loader.progress));

    /// <summary>Nobody waits for them any more.</summary>
    public void ClearWaitBundles() => m_waiting.Clear();

    /// <param name="immediately">Also those that were in use a moment ago.</param>
    public void UnloadUnusedBundles(bool immediately)
    {
        var unused =
            m_bundleMap.Where(b => !shareBundleMap.Contains(b.Key) && b.Value.refCount == 0 && b.Value.isLoadOver
                && (immediately || Time.Now - b.Value.lastAccessTime >= m_clearInterval / Time.Scale)).ToList();
        foreach (var (name, loader) in unused)
        {
            loader.Dispose();
            m_bundleMap.Remove(name);
            m_waiting.Remove(loader);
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
