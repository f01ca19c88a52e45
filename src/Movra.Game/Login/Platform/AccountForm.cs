namespace Movra.Game;

/// <summary>Base of the screens on which a name and a password are typed.</summary>
[RequiresChild("username", typeof(TextInput))]
[RequiresChild("password", typeof(TextInput))]
public abstract class AccountForm : XUI
{
    protected AccountForm() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected string Username => Typed("username");

    protected string Password => Typed("password");

    protected string Typed(string input) => FindWidget<TextInput>(input)?.Text ?? "";

    protected void Fill(string input, string text)
    {
        if (FindWidget<TextInput>(input) is { } found)
            found.Text = text;
    }

    /// <summary>Whether name and password are there; tells the player what is missing.</summary>
    protected bool IsFilled() =>
        IsTyped(Username, "s_username_can_not_empty") && IsTyped(Password, "s_password_can_not_empty");

    protected static bool IsTyped(string text, string complaint)
    {
        if (text.Length == 0)
            UIMgr.instance.ShowMessage(complaint);
        return text.Length > 0;
    }
}
