/*
 * Draws one row per kind in AccountLabels.Kinds from the bindings that arrive as event data.
 * OnStart fetches the controllers and wires the buttons; OnShow and the replies to RequestUpdate
 * both end in UpdateUI, which keeps the bindings in m_view for the click handlers. UpdateUI reads
 * m_mainActor through ShowLord, so OnStart has to run before it. After a binding the screen asks
 * for the bindings again instead of editing m_view. Unbinding and switching are left to other
 * screens.
 */
namespace Movra.Game;

/// <summary>
/// Shows the accounts that are bound to the player, and lets the player bind more or switch to another player.
/// </summary>
[RequiresChild("Btns")]
public class UILink : XUI
{
    private const string Phone = "PH";

    private MainActorController m_mainActor = null!;
    private AccountController m_account = null!;
    /// <summary>
    /// The bindings drawn last. The click handlers decide by them, so until the first UpdateUI
    /// every account counts as unbound.
    /// </summary>
    private JsonTree m_view = JsonTree.Empty;

    public UILink() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <summary>
    /// Opens the screen only from the callback that brings the bindings, so OnShow has data to
    /// draw. Without a main actor or account controller nothing happens.
    /// </summary>
    public static void ShowUI() =>
        GlobalManager.main_actor?.FindAccountController()
            ?.GetLinkInfo(static bindings => UIMgr.instance.ShowUI("LinkUI", bindings));

    /// <summary>Queues this screen with the other popups that open by themselves.</summary>
    public static void ShowInQueue() =>
        UIShowQueueMgr.instance.ShowUI("LinkUI",
            GlobalManager.main_actor?.FindPropController()?.GetSubJsonTree("binding_data"));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI(e.ps);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_mainActor = GlobalManager.main_actor!.GetMainActorController();
        m_account = GlobalManager.main_actor!.GetAccountController();
        foreach (var (kind, name) in AccountLabels.Kinds)
            xButton(name).SetListener(() => OnAccountClicked(kind));
        xButton("takeBtn").SetListener(SwitchAccount);
        xButton("bindBtn").SetListener(BindPhone);
        xButton("unbindBtn").SetListener(static () =>
            UIMgr.instance.ShowOKCancelMessageBox("unbind_mobile",
                static () => UIMgr.instance.ShowUI("UnBindPhoneUI"), null));
    }

    private void RequestUpdate() => m_account.GetLinkInfo(UpdateUI);

    private void UpdateUI(JsonTree bindings)
    {
        // This screen may have been destroyed before the reply came.
        if (this == null)
            return;
        m_view = bindings;
        var (hasPhone, canBind) = (AccountLabels.IsBound(bindings, Phone), AccountController.CanBind);
        // Returns to the account list, because ShowBoundPhone may have put the phone panel in its
        // place.
        xSubObject("signInfo").SetActive(true);
        xSubObject("BindPhoneSp").SetActive(false);
        foreach (var (kind, name) in AccountLabels.Kinds)
        {
            // The pattern groups as "GP or FB", so the phone's container is always shown, those of
            // GP and FB only while no phone is bound, and the rest are hidden.
            FindChild("Container" + name)?.SetActive(kind == Phone || (!hasPhone && kind is "GP" or "FB"));
            if (FindWidget<Label>(name + "_tip") is { } tip)
                tip.Text = AccountLabels.GetText(bindings, kind);
            if (FindWidget<Button>(name) is { } button)
            {
                // A bound account keeps its button even when binding is unavailable. If CanBind is
                // false and only GP is bound, the GP button is shown in blue and the FB button is
                // hidden.
                var isBound = AccountLabels.IsBound(bindings, kind);
                button.Image = isBound ? "btn_blue" : "btn_green";
                button.SetTextKey(isBound ? "btn_bound" : "btn_bind");
                button.Object.SetActive(isBound || canBind);
            }
        }
        xSubObject("ContainerReward").SetActive(!hasPhone && canBind);
        xLabel("desc").SetTextKey(canBind ? "vax_binding_tips6" : "account_no_service");
        xSubObject("desc").SetActive(!AccountLabels.IsAnyBound(bindings));
        // Both stay visible without CanBind as long as some account is bound, since that account
        // can still be used for switching.
        foreach (var name in (ReadOnlySpan<string>)["ContainerState", "takeBtn"])
            xSubObject(name).SetActive(canBind || AccountLabels.IsAnyBound(bindings));
        xLabel("ContainerState/label").Text = AccountLabels.GetSummary(bindings);
        ShowLord(xSubObject("Info"));
    }

    private void ShowLord(SceneObject lordInfo)
    {
        if (xSubObject("LordHeadIcon").FindWidget<Picture>("head") is { } portrait)
            m_mainActor.ShowPortrait(portrait);
        // The player's name is escaped so that its characters can't act as label markup.
        Show("name", Markup.Escape(m_mainActor.name));
        Show("server", m_mainActor.k.ToString(CultureInfo.InvariantCulture));
        Show("id", m_mainActor.uid);

        void Show(string labelName, string text)
        {
            if (lordInfo.FindWidget<Label>(labelName) is { } found)
                found.Text = text;
        }
    }

    private void OnAccountClicked(string kind)
    {
        // Decides by the bindings drawn last, without asking the server. A bound phone gets both
        // the message box and the phone panel; an unbound one only a message, as it isn't bound
        // through Bind.
        if (AccountLabels.IsBound(m_view, kind))
        {
            UIMgr.instance.ShowOKMessageBox(kind == "AS" ? "Maincity_494_new1" : "Maincity_494_new", null);
            if (kind == Phone)
                ShowBoundPhone();
        }
        else if (kind == Phone)
        {
            UIMgr.instance.ShowMessage("msg_web_mobile");
        }
        else
        {
            m_account.Bind(kind, _ =>
            {
                UIMgr.instance.ShowMessage("Maincity_428");
                RequestUpdate();
            });
        }
    }

    private void ShowBoundPhone()
    {
        xSubObject("signInfo").SetActive(false);
        xSubObject("BindPhoneSp").SetActive(true);
        xSubObject("unBindCon").SetActive(true);
        xSubObject("bindCon").SetActive(false);
        xLabel("bindPhoneTips").Text = string.Format(
            CultureInfo.InvariantCulture, Localization.Get("mobile_tips1"), m_view.GetString("binding_data." + Phone));
    }

    private void BindPhone()
    {
        // The first failed check decides the message: "1234" is too short whatever the password,
        // and the passwords are compared only once FindError returns null. No bound number is
        // passed, so "msg_no_switch" can't occur here.
        var (phone, password, repeatedPassword) =
            (GetText("phoneNumLab"), GetText("phonePWLab"), GetText("phonePW2Lab"));
        if (PhoneForm.FindError(phone, password) is { } errorKey)
            UIMgr.instance.ShowMessage(errorKey);
        else if (password != repeatedPassword)
            UIMgr.instance.ShowMessage("Maincity_427");
        else
            m_account.BindPhone(phone, password, repeatedPassword, _ => RequestUpdate());

        // A missing input counts as empty text, which FindError then rejects.
        string GetText(string inputName) => FindWidget<TextInput>(inputName)?.Text ?? "";
    }

    /// <summary>
    /// Opens the screen for switching to another player. Warns first if the player has no bound account with which to
    /// return.
    /// </summary>
    private void SwitchAccount()
    {
        if (m_account.CheckAccountState())
            UISwitch.ShowUI();
        else
            UIMgr.instance.ShowMessageBox("account_binding_tips8", MessageBoxMode.CUSTOM_CLOSE,
                ["word_ok", "word_cancel"], static answer =>
                {
                    // Any other answer leaves the player on this screen.
                    if (answer.GetInt("btnIndex") == 1)
                        UISwitch.ShowUI();
                });
    }
}
