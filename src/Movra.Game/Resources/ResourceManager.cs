namespace Movra.Game;

/// <summary>
/// Finds the assets of every feature, runs the loaders, keeps the client's and the server's configuration and takes the
/// client from its start to the login. Only the loaders' routines need the component: all else is class-wide.
/// </summary>
public sealed partial class ResourceManager : XSmartBehaviour
{
    private static long s_nextCollection;

    public static ResourceManager instance { get; private set; } = null!;

    /// <summary>Lets go of what nobody has used for a while: pooled objects, bundles, assets and levels.</summary>
    /// <param name="force">All free objects of the pools.</param>
    /// <param name="immediately">Also bundles, assets and levels that were in use a moment ago.</param>
    public static void UnloadUnusedResources(bool force, bool immediately)
    {
        ResourceObjectPool.instance.UnloadUnusedObjects(force);
        EmptyObjectPool.instance.UnloadUnusedObjects(force);
        AssetBundleManager.instance.UnloadUnusedBundles(immediately);
        UnloadUnUsedAssetCache(immediately);
        UnloadUnUsedLevelCache(immediately);
        AssetStore.Current.UnloadUnused();
        // In the background: the city does this while the player looks at it. Where time is played fast, one collection
        // serves many sweeps.
        if (!force && !immediately && Environment.TickCount64 < s_nextCollection)
            return;
        s_nextCollection = Environment.TickCount64 + 10_000;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    protected override void OnCreated()
    {
        instance = this;
        Forget();
    }

    protected override void OnStart()
    {
        base.OnStart();
        GameHost.Current.Application.LowMemory += OnLowMemory;
        StartSmartUpdate();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        GameHost.Current.Application.LowMemory -= OnLowMemory;
    }

    protected override void SmartUpdate() => SweepLoaders();

    private static void OnLowMemory()
    {
        Log.Info("OnLowMemory");
        UnloadUnusedResources(true, true);
    }

    /// <summary>A client that starts anew in the same program begins with nothing.</summary>
    private static void Forget()
    {
        m_waitingList.Clear();
        m_waitingAssetMap.Clear();
        m_assetCache.Clear();
        m_levelCache.Clear();
        m_bundleIndex.Clear();
        m_bundleMap.Clear();
        clientConfig = new JsonTree();
        serverConfig = new JsonTree();
        notice = new JsonTree();
        statusCfg = new JsonTree();
        m_state = STATE.IDLE;
        m_curStartStage = null;
        m_loading_error = "";
        serverUrl = "";
        serverUrlIndex = 0;
        picUrl = "";
        m_serverNoticeUrl = "";
    }
}
