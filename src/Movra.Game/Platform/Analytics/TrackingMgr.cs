namespace Movra.Game;

/// <summary>Starts the tracking of how players found the game.</summary>
public static class TrackingMgr
{
    public static void InitTrackingSystem()
    {
        Log.Info("init tracking system");
        if (ResourceManager.serverConfig.GetBool(GooglePlayReferer.Key))
            GooglePlayReferer.instance.Launch();
    }
}
