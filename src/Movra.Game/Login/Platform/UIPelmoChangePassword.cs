namespace Movra.Game;

/// <summary>Changes the password of an account on the account platform.</summary>
[RequiresChild("old_password", typeof(TextInput))]
[RequiresChild("new_password", typeof(TextInput))]
[RequiresChild("new_password_again", typeof(TextInput))]
public class UIPelmoChangePassword : XUI
{
    private static readonly string[] s_passwordInputs = ["old_password", "new_password", "new_password_again"];

    public UIPelmoChangePassword() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        foreach (var input in s_passwordInputs)
            xWidget<TextInput>(input).Clear();
    }

    protected override void OnStart()
    {
        base.OnStart();
        xWidget<TextInput>("username").Text = JpxAccount.username;
        xButton("ChangeBtn").SetListener(Change);
    }

    private void Change()
    {
        var passwords = s_passwordInputs.Select(input => xWidget<TextInput>(input).Text).ToArray();
        if (passwords[1] != passwords[2])
            UIMgr.instance.ShowMessage("s_password_make_sure_not_correct");
        else if (passwords[1].Length == 0)
            UIMgr.instance.ShowMessage("s_password_can_not_empty");
        else
            JpxLoginMgr.instance.RequestChangePassword(xWidget<TextInput>("username").Text, passwords[0], passwords[1],
                () =>
                {
                    UIMgr.instance.ShowMessage("s_password_changed");
                    CloseUI();
                });
    }
}
