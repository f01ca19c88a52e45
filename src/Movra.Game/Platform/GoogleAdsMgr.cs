namespace Movra.Game;

/// <summary>The device's advertising id.</summary>
public class GoogleAdsMgr : XSmartBehaviour
{
    /// <summary>Empty when the device has none.</summary>
    public static string adsId { get; protected set; } = "";

    public static void Init() => GlobalManager.sdk_node.CheckAddComponent<GoogleAdsMgr>();
}
