namespace Movra.Game;

/// <summary>Registers a new account on the account platform.</summary>
public class UIPelmoRegister : AccountForm
{
    internal static bool IsValidName(string username) =>
        username.All(static c => char.IsAsciiLetterOrDigit(c) || c is '@' or '.' or '_');

    protected override void OnStart()
    {
        base.OnStart();
        xButton("register").SetListener(Register);
    }

    private void Register()
    {
        if (!CheckFilled())
            return;
        var (username, password) = (Username, Password);
        if (!IsValidName(username))
        {
            UIMgr.instance.ShowMessage("s_username_format_error");
            return;
        }
        var question = string.Format(
            CultureInfo.InvariantCulture, Localization.Get("s_register_tip"), username,
            new string('*', password.Length));
        UIMgr.instance.ShowOKCancelMessageBox(question,
            () => JpxLoginMgr.instance.JpxRequestRegister(username, password, "jpx"), null);
    }
}
