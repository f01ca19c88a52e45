namespace Movra.Game;

/// <summary>The social network that the region uses.</summary>
public class SocialSystemMgr : SdkBridge
{
    /// <summary>Made at its first use, when the region is known.</summary>
    public static SocialSystemMgr instance => Singleton<SocialSystemMgr>();

    /// <summary>Null in a region without one.</summary>
    public ISocialSystem? socialSystem { get; private set; }

    public void SelectSocialSystem()
    {
        if (Config.GetSubJsonTree("social_system") is not { } social)
            return;
        socialSystem = social.GetString("provider") == "pelmo" ? SocialFacebookPelmo.instance : null;
        if (socialSystem is null)
            Log.Error("no social plugin found");
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        SelectSocialSystem();
        socialSystem?.StartInitSocial(JsonTree.Empty);
    }
}
