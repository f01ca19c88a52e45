namespace Movra.Game;

/// <summary>Selects and starts the social network that the region uses.</summary>
public class SocialSystemMgr : SdkBridge
{
    /// <summary>
    /// The single instance. It is created when it is first used, because the region isn't known before that.
    /// </summary>
    public static SocialSystemMgr instance => GetOrCreate<SocialSystemMgr>();

    /// <summary>The social network's service, or null if the region has none.</summary>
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
