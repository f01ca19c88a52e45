namespace Movra.Game;

/// <summary>Unbinds the phone number from the player, after asking for its password.</summary>
public class UIUnBindPhone : XUI
{
    public UIUnBindPhone() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected override void OnStart()
    {
        base.OnStart();
        xButton("unbindBtn").SetListener(() =>
        {
            if (xWidget<TextInput>("phonePWLab").Text is { Length: > 0 } password)
                GlobalManager.main_actor!.GetAccountController().UnBindPhone(password);
            else
                UIMgr.instance.ShowMessage("Maincity_431");
        });
    }
}
