/*
 * Offers accounts and the phone number as ways to switch. The account buttons are wired on each
 * showing and pass their kind to the account controller, while the phone button opens its own
 * screen, after a confirmation if the current player has a phone bound.
 */
namespace Movra.Game;

/// <summary>Switches this device to another player, who is found by a bound account or phone number.</summary>
[RequiresChild("Google", typeof(Button))]
public class UISwitch : XUI
{
    private static readonly (string Button, string Kind)[] s_accounts =
        [("Facebook", "FB"), ("Google", "GP"), ("GameCenter", "GC"), ("Apple", "AS"), ("Huawei", "HW")];

    public UISwitch() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void ShowUI() => UIMgr.instance.ShowUI("SwitchUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var account = GlobalManager.main_actor!.GetAccountController();
        foreach (var (button, kind) in s_accounts)
        {
            xButton(button).SetListener(() => account.Switch(kind));
            // Shows GP and hides GC, AS and HW; FB keeps whatever state it already has.
            if (kind != "FB")
                FindChild(button)?.SetActive(kind == "GP");
        }
        xButton("Phone").SetListener(SwitchPhone);
    }

    private static void SwitchPhone()
    {
        if (AccountLabels.IsBound(
            GlobalManager.main_actor!.GetPropController().GetSubJsonTree("binding_data", JsonTree.Empty)!, "PH"))
            UIMgr.instance.ShowOKCancelMessageBox("remplace_account", Open, null);
        else
            Open();

        static void Open() => UIMgr.instance.ShowUI("SwitchLoginPhoneUI");
    }
}
