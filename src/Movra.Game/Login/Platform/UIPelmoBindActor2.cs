namespace Movra.Game;

/// <summary>Binds an account to the game progress of an earlier identity.</summary>
[RequiresChild("password_make_sure", typeof(TextInput))]
public class UIPelmoBindActor2 : AccountForm
{
    private string m_userID = "";

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_userID = e.ps.GetString("userID");
        var tip = ResourceManager.serverConfig.GetString("bind_pelmo_account_tip");
        xLabel("Tip").Text = tip.Length > 0 ? Localization.Get(tip) : "";
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("Bind").SetListener(Bind);
    }

    private void Bind()
    {
        var repeatedPassword = GetInput("password_make_sure");
        if (!CheckFilled() || !CheckNotEmpty(repeatedPassword, "s_password_can_not_empty"))
            return;
        if (repeatedPassword != Password)
            UIMgr.instance.ShowMessage("s_password_make_sure_not_correct");
        else
        {
            JpxLoginMgr.instance.RequestBind(
                "bindPelmoAccount", JsonTree.Create("userID", m_userID, "username", Username, "password", Password));
        }
    }
}
