/*
 * Passes the typed number and password to the account controller once PhoneForm accepts them; the
 * button and submitting the password field both run Login.
 */
namespace Movra.Game;

/// <summary>Switches this device to the player to whom a phone number is bound.</summary>
public class UISwitchLoginPhone : XUI
{
    public UISwitchLoginPhone() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected override void OnStart()
    {
        base.OnStart();
        xButton("loginBtn").SetListener(Login);
        xWidget<TextInput>("phonePWLab").Submitted = _ => Login();
    }

    private void Login()
    {
        var actor = GlobalManager.main_actor!;
        var (phone, password) = (xWidget<TextInput>("phoneNumLab").Text, xWidget<TextInput>("phonePWLab").Text);
        // The path repeats "binding_data" because the property of that name holds a tree with its
        // own "binding_data".
        if (PhoneForm.FindError(phone, password,
            actor.GetPropController().GetString("binding_data.binding_data.PH")) is { } errorKey)
            UIMgr.instance.ShowMessage(errorKey);
        else
            actor.GetAccountController().SwitchPhone(phone, password);
    }
}
