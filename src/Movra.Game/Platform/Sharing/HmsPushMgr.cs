namespace Movra.Game;

/// <summary>Huawei's push messages.</summary>
public class HmsPushMgr : SdkBridge
{
    private const string Service = "com.android.hmslib.HmsPushPlugin";

    public static void Init() => Device.Call(Service, nameof(Init));

    /// <summary>Empty without the service.</summary>
    public static string GetPushToken() => Device.Ask(Service, "getPushToken") ?? "";
}
