namespace Movra.Game;

/// <summary>A channel whose service reports whether players may switch accounts.</summary>
public sealed class DorvoSdkBridge : PelmoSdkBridge
{
    public static DorvoSdkBridge instance => GetOrCreate<DorvoSdkBridge>();

    public override string GetLoginPlatformName() => "dorvo";

    public override IEnumerator StartLogout()
    {
        CallCurrentActivityMethod("logout", "{}");
        yield break;
    }

    /// <summary>
    /// Called with the service's configuration. If the service offers neither another account nor a logout, the login
    /// screen doesn't offer to switch accounts.
    /// </summary>
    [Callable]
    public void getConfig(string msg)
    {
        if (ParseReply(msg) is var config && !config.GetBool("switch_account") && !config.GetBool("logout")
            && UIMgr.instance.IsUIActive("PlatformLoginUI"))
            Config["show_switch_account_ui"] = false;
    }

    protected override void Init()
    {
        base.Init();
        Events.SetEventListener("set_nation_name", this, static _ => OnActorLogin());
        CallCurrentActivityMethod("getConfig", "");
    }

    protected override void CompleteOrder(JsonTree order)
    {
        base.CompleteOrder(order);
        order["player_uid"] = playerUID;
    }
}
