namespace Movra.Game;

/// <summary>
/// Gives a player who knows the password a security code, and one who has only the code a new password.
/// </summary>
[RequiresChild("security_code", typeof(TextInput))]
[RequiresChild("new_password", typeof(TextInput))]
public class UIPelmoSecurityCode : AccountForm
{
    public static void Show(string username) =>
        UIMgr.instance.ShowUI("PelmoSecurityCodeUI", JsonTree.Create("username", username));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Fill("username", e.ps.GetString("username"));
        foreach (var input in (ReadOnlySpan<string>)["password", "security_code", "new_password"])
            Fill(input, "");
        ShowCode("");
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("request").SetListener(() =>
        {
            if (IsFilled())
                JpxLoginMgr.instance.RequestSecurityCode(Username, Password, ShowCode);
        });
        xButton("reset").SetListener(ResetPassword);
    }

    private void ShowCode(string code)
    {
        // The answer may come after the player has left.
        if (this == null)
            return;
        xLabel("code").Text = code;
        xSubObject("request").SetActive(code.Length == 0);
    }

    private void ResetPassword()
    {
        var (code, password) = (Typed("security_code"), Typed("new_password"));
        if (IsTyped(Username, "s_username_can_not_empty")
            && IsTyped(code, "s_security_code_wrong")
            && IsTyped(password, "s_password_can_not_empty"))
        {
            JpxLoginMgr.instance.RequestResetPassword(Username, code, password, () =>
            {
                UIMgr.instance.ShowMessage("s_password_changed");
                CloseUI();
            });
        }
    }
}
