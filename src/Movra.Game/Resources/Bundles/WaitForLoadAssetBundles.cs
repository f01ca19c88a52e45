namespace Movra.Game;

/// <summary>Loads several bundles.</summary>
public class WaitForLoadAssetBundles(List<string> names) : IWaitForLoad, IDisposable
{
    private readonly List<IWaitForLoadAssetBundle> m_deps = [];

    /// <summary>The total size in bytes of the bundles that have to be downloaded.</summary>
    public int totalSize { get; private set; }

    public int finished { get; private set; }

    /// <summary>The number of bundles that weren't loaded yet when this loader started.</summary>
    public int count => m_deps.Count;

    public override float progress => state switch
    {
        STATE.LOADING => m_deps.Count == 0 ? 0 : m_deps.Average(static d => d.progress),
        STATE.LOADED => 1,
        _ => 0,
    };

    public override string loading_desc => Localization.Get("s_loading_bundles");

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        foreach (var name in names)
        {
            if (AssetBundleManager.instance.LoadAssetBundleAsync(name) is not { } loader)
                Fail("fail to find bundle " + name);
            else if (loader.state != STATE.LOADED)
                Add(loader);
        }
        while (true)
        {
            finished = m_deps.Count(static d => d.isLoadOver);
            // Report a failure at once, while the other bundles are still loading.
            if (m_deps.Find(static d => d.state == STATE.ERROR) is { } failed)
                Fail(failed.error);
            if (finished == m_deps.Count)
                break;
            yield return null;
        }
        if (state != STATE.ERROR)
            state = STATE.LOADED;
    }

    public bool IsAllCached() => m_deps.TrueForAll(static d => d.IsCached());

    public string curFileName()
    {
        if (names.Count == 0)
            return "";
        finished = Math.Min(m_deps.Count(static d => d.isLoadOver), names.Count - 1);
        return names[finished];
    }

    public void Dispose()
    {
        foreach (var loader in m_deps)
            loader.DecRef();
        m_deps.Clear();
    }

    private void Add(IWaitForLoadAssetBundle loader)
    {
        loader.IncRef();
        m_deps.Add(loader);
        if (!loader.IsCached())
            totalSize += loader.fileSize;
    }
}
