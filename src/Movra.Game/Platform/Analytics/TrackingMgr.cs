namespace Movra.Game;

/// <summary>Tells where players come from.</summary>
public static class TrackingMgr
{
    public static void InitTrackingSystem()
    {
        Log.Info("init tracking system");
        if (ResourceManager.serverConfig.GetBool(GooglePlayReferer.Key))
            GooglePlayReferer.instance.Launch();
    }
}
