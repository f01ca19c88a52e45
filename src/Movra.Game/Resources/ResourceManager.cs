namespace Movra.Game;

/// <summary>
/// Finds assets, runs the loaders, holds the configuration of the client and the server, and performs the steps between
/// the program's start and the login. The instance only runs routines; all data is static.
/// </summary>
public sealed partial class ResourceManager : XSmartBehaviour
{
    private static long s_nextCollectionTime;

    public static ResourceManager instance { get; private set; } = null!;

    /// <summary>
    /// Releases everything that hasn't been used for a while: pooled objects, bundles, assets and levels.
    /// </summary>
    /// <param name="force">Whether to destroy all free objects of the pools, even if they were used recently.</param>
    /// <param name="immediately">Whether to release even bundles, assets and levels that were used recently.</param>
    public static void UnloadUnusedResources(bool force, bool immediately)
    {
        ResourceObjectPool.instance.UnloadUnusedObjects(force);
        EmptyObjectPool.instance.UnloadUnusedObjects(force);
        AssetBundleManager.instance.UnloadUnusedBundles(immediately);
        UnloadUnUsedAssetCache(immediately);
        UnloadUnUsedLevelCache(immediately);
        AssetStore.Current.UnloadUnused();
        // Collect without blocking, because this method is also called while the player looks at the city. Collect at
        // most every ten seconds, because the calls follow each other quickly when the game runs at high speed.
        if (!force && !immediately && Environment.TickCount64 < s_nextCollectionTime)
            return;
        s_nextCollectionTime = Environment.TickCount64 + 10_000;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    protected override void OnCreated()
    {
        instance = this;
        ResetStaticData();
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

    protected override void SmartUpdate() => UpdateLoaders();

    private static void OnLowMemory()
    {
        Log.Info("OnLowMemory");
        UnloadUnusedResources(true, true);
    }

    /// <summary>Resets all static data, for a client that is restarted within the same program.</summary>
    private static void ResetStaticData()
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
