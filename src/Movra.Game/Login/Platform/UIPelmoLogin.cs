namespace Movra.Game;

/// <summary>Signs in on the account platform.</summary>
public class UIPelmoLogin : AccountForm
{
    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var config = ResourceManager.serverConfig;
        var canBind = config.GetBool("show_pelmo_bind_account");
        xSubObject("bind").SetActive(canBind);
        xSubObject("guest").SetActive(!canBind && !config.GetBool("hide_guest_login"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetInput("username", JpxAccount.username);
        SetInput("password", JpxAccount.password);
        xButton("Login").SetListener(Login);
        xWidget<TextInput>("password").Submitted = _ => Login();
        xButton("Register").SetListener(() => UIMgr.instance.ShowUI("RegisterUI"));
        xButton("ChangePassword").SetListener(() => UIMgr.instance.ShowUI("PelmoChangePasswordUI"));
        xButton("security").SetListener(() => UIPelmoSecurityCode.Show(Username));
        xButton("bind").SetListener(() => UIMgr.instance.ShowUI("PelmoBindActorUI"));
        xButton("guest").SetListener(() =>
            UIMgr.instance.ShowOKCancelMessageBox("s_is_anonymity_login", JpxLoginMgr.instance.LoginAsGuest, null));
    }

    private void Login() => JpxLoginMgr.instance.JpxRequestLogin(Username, Password, "");
}
