namespace Movra.Game;

/// <summary>Raises the castle; at the level that ends the protection of new players it asks first.</summary>
public class UICastleBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "CastleBuildingInfoUI";
    private const string View = "CastlePanel";
    private const string UpgradeTarget = "btn_build_up";

    // The shield's strength while it protects a new player.
    private const int NewPlayer = 2;

    private ZubBuffController m_buffs = null!;

    public UICastleBuildingInfo() => m_ui_name = Screen;

    private bool LosesShield =>
        m_build_lv == ConfigManager.GetConfig("kelda_rule")?.GetInt("shield_tips_lv")
            && m_buffs.GetTimeBuffValue("10_shield") == NewPlayer;

    public static void Show(string build_idu) => OpenFocused(Screen, build_idu);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Closing gave the target up, and a screen from the cache doesn't start again.
        GuideActionManager.AddClickRect(UpgradeTarget, xSubObject("UpgradeBtn"));
        CheckTask();
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", View);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        GlobalManager.instance.guideMgr?.TriggerGuide("ExitView", View);
        GuideActionManager.RemoveClickRect(UpgradeTarget);
        GuideActionManager.RemoveClickRect("btn_add_speed");
    }

    public override void UpgradeBtnOnClick()
    {
        if (m_redIndex == -1)
            Warn(ReqUpgradeBuilding);
        else
            ShowRedItem();
    }

    public override void SpeedDiamondBtnOnClick()
    {
        if (Conditions.canDiamondSpeedUp)
            Warn(ReqBuildingDiamondBuild);
        else
            ShowRedItem();
    }

    protected override void OnStart()
    {
        m_buffs = GlobalManager.main_actor!.GetZubBuffController();
        base.OnStart();
    }

    private void Warn(StdCallbackFunc then)
    {
        if (LosesShield)
            UIMgr.instance.ShowOKCancelMessageBox(Localization.Get("Maincity_233"), then, null,
                Localization.Get("word_prompt"));
        else
            then();
    }
}
