namespace Movra.Game;

/// <summary>
/// Upgrades the castle. Asks for confirmation if the upgrade would end the protection that new players have.
/// </summary>
public class UICastleBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "CastleBuildingInfoUI";
    private const string GuideView = "CastlePanel";
    private const string UpgradeTarget = "btn_build_up";

    // The value of the "10_shield" buff while it is the protection of new players.
    private const int NewPlayerShield = 2;

    private ZubBuffController m_buffs = null!;

    public UICastleBuildingInfo() => m_ui_name = Screen;

    private bool LosesShield =>
        m_build_lv == ConfigManager.GetConfig("kelda_rule")?.GetInt("shield_tips_lv")
            && m_buffs.GetTimeBuffValue("10_shield") == NewPlayerShield;

    public static void Show(string slotId) => OpenFocused(Screen, slotId);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Register the button each time the screen is shown, because OnClose removes it.
        GuideActionManager.AddClickRect(UpgradeTarget, xSubObject("UpgradeBtn"));
        CheckTask();
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", GuideView);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        GlobalManager.instance.guideMgr?.TriggerGuide("ExitView", GuideView);
        GuideActionManager.RemoveClickRect(UpgradeTarget);
        GuideActionManager.RemoveClickRect("btn_add_speed");
    }

    public override void UpgradeBtnOnClick()
    {
        if (m_redIndex == -1)
            ConfirmShieldLoss(ReqUpgradeBuilding);
        else
            ShowRedItem();
    }

    public override void SpeedDiamondBtnOnClick()
    {
        if (UpgradePanel.canDiamondSpeedUp)
            ConfirmShieldLoss(ReqBuildingDiamondBuild);
        else
            ShowRedItem();
    }

    protected override void OnStart()
    {
        m_buffs = GlobalManager.main_actor!.GetZubBuffController();
        base.OnStart();
    }

    private void ConfirmShieldLoss(StdCallbackFunc action)
    {
        if (LosesShield)
            UIMgr.instance.ShowOKCancelMessageBox(Localization.Get("Maincity_233"), action, null,
                Localization.Get("word_prompt"));
        else
            action();
    }
}
