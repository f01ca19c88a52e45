namespace Movra.Game;

/// <summary>The way by which game states change the scene.</summary>
public sealed class LoadingMgr : XSmartBehaviour
{
    private WaitForLoadLevel? m_asyncLoad;

    public static LoadingMgr instance { get; private set; } = null!;

    /// <param name="onCreateHeros">Fills the scene; may be null.</param>
    /// <param name="on_over">Runs when all is ready.</param>
    /// <param name="ps">"no_cache" keeps the level from being kept when it is left.</param>
    public void LoadScene(string scene_name, ILoadLevelCallback? onCreateHeros, LoadCallback? on_over,
        JsonTree? ps = null)
    {
        Log.Info("#loadlevel# " + scene_name);
        if (isLoading)
            m_asyncLoad!.SetCancelled();
        m_asyncLoad = ResourceManager.LoadLevelAsync(scene_name, onCreateHeros, on_over, ps ?? JsonTree.Empty);
    }

    public bool isLoading => m_asyncLoad is { isLoadOver: false };

    /// <summary>From 0 to 1, of the level that was asked for last; 1 before the first.</summary>
    public float GetLoadProgress() => m_asyncLoad?.progress ?? 1;

    protected override void OnCreated() => instance = this;
}
