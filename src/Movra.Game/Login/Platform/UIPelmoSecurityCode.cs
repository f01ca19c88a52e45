namespace Movra.Game;

/// <summary>
/// Gives players who know their password a security code. With this code, players who have forgotten their password can
/// set a new one.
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
        SetInput("username", e.ps.GetString("username"));
        foreach (var input in (ReadOnlySpan<string>)["password", "security_code", "new_password"])
            SetInput(input, "");
        ShowCode("");
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("request").SetListener(() =>
        {
            if (CheckFilled())
                JpxLoginMgr.instance.RequestSecurityCode(Username, Password, ShowCode);
        });
        xButton("reset").SetListener(ResetPassword);
    }

    private void ShowCode(string code)
    {
        // This screen may have been destroyed before the reply came.
        if (this == null)
            return;
        xLabel("code").Text = code;
        xSubObject("request").SetActive(code.Length == 0);
    }

    private void ResetPassword()
    {
        var (code, password) = (GetInput("security_code"), GetInput("new_password"));
        if (CheckNotEmpty(Username, "s_username_can_not_empty")
            && CheckNotEmpty(code, "s_security_code_wrong")
            && CheckNotEmpty(password, "s_password_can_not_empty"))
        {
            JpxLoginMgr.instance.RequestResetPassword(Username, code, password, () =>
            {
                UIMgr.instance.ShowMessage("s_password_changed");
                CloseUI();
            });
        }
    }
}
