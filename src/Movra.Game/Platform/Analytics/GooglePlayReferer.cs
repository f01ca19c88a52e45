namespace Movra.Game;

/// <summary>Reads what led to the installation, until that has succeeded once.</summary>
public class GooglePlayReferer : SdkBridge
{
    /// <summary>The region's switch, and the preference that keeps the answer.</summary>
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
