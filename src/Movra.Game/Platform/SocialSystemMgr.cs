namespace Movra.Game;

/// <summary>The social network that the region uses.</summary>
public class SocialSystemMgr : XSmartBehaviour
{
    /// <summary>Made at its first use, when the region is known.</summary>
    public static SocialSystemMgr instance => GlobalManager.sdk_node.CheckAddComponent<SocialSystemMgr>();
}
