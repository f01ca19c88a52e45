namespace Movra.Game;

/// <summary>Connects to Huawei's push service.</summary>
public class HmsPushMgr : SdkBridge
{
    private const string Service = "com.android.hmslib.HmsPushPlugin";

    public static void Init() => Device.Call(Service, nameof(Init));

    /// <summary>Returns the device's push token, or an empty text if the service isn't available.</summary>
    public static string GetPushToken() => Device.CallWithResult(Service, "getPushToken") ?? "";
}
