namespace Movra.Game;

/// <summary>Base class of screens on which the player enters a name and a password.</summary>
[RequiresChild("username", typeof(TextInput))]
[RequiresChild("password", typeof(TextInput))]
public abstract class AccountForm : XUI
{
    protected AccountForm() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected string Username => GetInput("username");

    protected string Password => GetInput("password");

    protected string GetInput(string input) => FindWidget<TextInput>(input)?.Text ?? "";

    protected void SetInput(string input, string text)
    {
        if (FindWidget<TextInput>(input) is { } found)
            found.Text = text;
    }

    /// <summary>Whether the player has entered a name and a password; shows a message if one is missing.</summary>
    protected bool CheckFilled() =>
        CheckNotEmpty(Username, "s_username_can_not_empty") && CheckNotEmpty(Password, "s_password_can_not_empty");

    protected static bool CheckNotEmpty(string text, string errorKey)
    {
        if (text.Length == 0)
            UIMgr.instance.ShowMessage(errorKey);
        return text.Length > 0;
    }
}
