namespace Movra.Game;

/// <summary>Switches to the player to whom a phone number belongs.</summary>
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
        if (PhoneForm.FindError(phone, password,
            actor.GetPropController().GetString("binding_data.binding_data.PH")) is { } complaint)
            UIMgr.instance.ShowMessage(complaint);
        else
            actor.GetAccountController().SwitchPhone(phone, password);
    }
}
