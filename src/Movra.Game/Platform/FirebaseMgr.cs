namespace Movra.Game;

/// <summary>The device's push messages.</summary>
public class FirebaseMgr : XSmartBehaviour
{
    /// <summary>By which the device gets push messages; empty without the service.</summary>
    public static string s_firebase_token { get; protected set; } = "";

    public static void Init() => GlobalManager.sdk_node.CheckAddComponent<FirebaseMgr>();
}
