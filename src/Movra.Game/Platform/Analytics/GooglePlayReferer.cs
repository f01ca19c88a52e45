namespace Movra.Game;

/// <summary>
/// Finds out which link or advertisement led to the installation. Does nothing if the result is already stored.
/// </summary>
public class GooglePlayReferer : SdkBridge
{
    /// <summary>
    /// The name of the region's setting that enables this class, and of the preference that stores the result.
    /// </summary>
    public const string Key = "google_play_referer";

    public static GooglePlayReferer instance => GetOrCreate<GooglePlayReferer>();

    public void Launch()
    {
        if (PreferenceStore.Current.GetString(Key) is { Length: > 0 } referer)
            Log.Info("already done " + referer);
        else
            Device.Call("com.pelmo.xgoogle.XInstallTracker", nameof(Launch));
    }

    [Callable]
    public void XInstallTrackerCallback(string text)
    {
        if (JsonTree.Parse(text) is not { } reply)
            return;
        if (reply.GetString("error") is not "ok" and var error)
        {
            UIMgr.instance.ShowMessage(error);
            return;
        }
        PreferenceStore.Current.SetString("referer", reply.GetString("referer"));
        PreferenceStore.Current.SetString(Key, reply.GetString("referer"));
    }
}
