namespace Movra.Game;

/// <summary>Loads the scenes for the states of the game, one at a time.</summary>
public sealed class LoadingMgr : XSmartBehaviour
{
    private WaitForLoadLevel? m_asyncLoad;

    public static LoadingMgr instance { get; private set; } = null!;

    /// <param name="objectLoader">Adds the objects to the scene; may be null.</param>
    /// <param name="onLoaded">Runs when the scene is completely loaded.</param>
    /// <param name="parameters">"no_cache" prevents the level from being cached when the player leaves it.</param>
    public void LoadScene(string scene_name, ILoadLevelCallback? objectLoader, LoadCallback? onLoaded,
        JsonTree? parameters = null)
    {
        Log.Info("#loadlevel# " + scene_name);
        if (isLoading)
            m_asyncLoad!.SetCancelled();
        m_asyncLoad = ResourceManager.LoadLevelAsync(scene_name, objectLoader, onLoaded, parameters ?? JsonTree.Empty);
    }

    public bool isLoading => m_asyncLoad is { isLoadOver: false };

    /// <summary>Returns the progress of the level requested last, from 0 to 1; 1 if none has been requested.</summary>
    public float GetLoadProgress() => m_asyncLoad?.progress ?? 1;

    protected override void OnCreated() => instance = this;
}
