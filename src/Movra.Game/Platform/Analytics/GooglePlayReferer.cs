namespace Movra.Game;

/// <summary>
/// Finds out which link or advertisement led to the installation. Once this has succeeded, it isn't repeated.
/// </summary>
public class GooglePlayReferer : SdkBridge
{
    /// <summary>The region's setting that enables this class, and also the preference that stores the result.</summary>
    public const string Key = "google_play_referer";

    public static GooglePlayReferer instance => Singleton<GooglePlayReferer>();

    public void Launch()
    {
        if (PreferenceStore.Current.GetString(Key) is { Length: > 0 } known)
            Log.Info("already done " + known);
        else
            Device.Call("com.pelmo.xgoogle.XInstallTracker", nameof(Launch));
    }

    [Callable]
    public void XInstallTrackerCallback(string text)
    {
        if (JsonTree.Parse(text) is not { } answer)
            return;
        if (answer.GetString("error") is not "ok" and var error)
        {
            UIMgr.instance.ShowMessage(error);
            return;
        }
        PreferenceStore.Current.SetString("referer", answer.GetString("referer"));
        PreferenceStore.Current.SetString(Key, answer.GetString("referer"));
    }
}
