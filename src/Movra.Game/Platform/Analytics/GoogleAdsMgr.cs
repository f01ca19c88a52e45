namespace Movra.Game;

/// <summary>Reads the device's advertising id.</summary>
public class GoogleAdsMgr : SdkBridge
{
    private Action<string>? getAdsIdCb;

    public static GoogleAdsMgr instance => GetOrCreate<GoogleAdsMgr>();

    /// <summary>The advertising id; empty if the device has none.</summary>
    public static string adsId { get; private set; } = "";

    public static void Init() => instance.GetAdsId(static id => adsId = id);

    public void GetAdsId(Action<string> callback)
    {
        getAdsIdCb = callback;
        Device.Call("com.pelmo.xgoogle.XGameServiceFragment", "getAdsId");
    }

    [Callable]
    public void onGetGoogleAdsId(string id) => getAdsIdCb?.Invoke(id);
}
