/*
 * Draws the part that the institute's pages share and handles its buttons. Draw sets the title
 * through UpdateTitle, which a page can override, and then rebuilds the research area from the
 * building's current data. It runs again when the building list changes and when the remaining
 * time becomes free, which is how the buttons switch. OnShow stores the technology to guide to,
 * and the pages read and clear it.
 */
namespace Movra.Game;

/// <summary>
/// Base class of the institute's two pages. Shows the title and, at the bottom, the research in progress. Closing a
/// page closes all of the institute's screens.
/// </summary>
public abstract class UIBaseInstituteTech : ResearchScreen
{
    /// <summary>Id of the technology to which the player is being guided.</summary>
    protected string m_arrowSelectId { get; set; } = "";

    public override void OnShow(XEvent e)
    {
        // Set before the base call, so that anything the base class does while showing the page
        // already sees the new id.
        m_arrowSelectId = e.ps.GetString("techId");
        base.OnShow(e);
    }

    public override void CloseUI() => CloseInstitute();

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "maincity.building_list");
        OnTap("FreeTechBtn", () => FinishForFree(CloseUI));
        OnTap("btn_speed", () => ShowSpeedUpItems(Draw));
        OnTap("btn_help", AskForHelp);
        OnTap("btn_rule", static () => UITip.ShowTextTip(Text("castle_explain_B19")));
        OnTap("btn_diamond",
            () => City.ImmediatelyStudyTech(m_upgrading_tech_type, m_upgrading_tech_id, m_build_idu, _ =>
            {
                ShowMessage("msg_code_431");
                CloseUI();
            }));
    }

    protected override void Draw()
    {
        UpdateTitle();
        UpdataDownInfo();
    }

    protected virtual void UpdateTitle() => SetText("title", BuildingScreens.Title(Building));

    private void UpdataDownInfo()
    {
        // An end time in the future is not enough: without a table row for the level, the research
        // is logged as an error and shown as not running.
        var isRunning = ResearchSecondsLeft > 0 && ResearchRow is not null;
        var countdown = xWidget<XCountdown>("XCountDown");
        if (ResearchSecondsLeft > 0 && !isRunning)
            GlobalManager.LogException(new InvalidDataException("curTechLvCfg == null"),
                JsonTree.Create("curBuildingCfg", Building));
        SetActive("Tip", !isRunning);
        SetActive("btn_G", isRunning);
        SetActive("info_G", isRunning);
        // Must come before the early return, or a countdown started by an earlier draw would go on
        // after the research has ended.
        countdown.StopCountDown();
        if (!isRunning)
            return;

        // The boundary counts as free: with 300 free seconds, 300 left shows only the free button.
        // At 301 the diamond button appears, together with either help or speed-up, never both.
        var isFree = ResearchSecondsLeft <= Lord.vip_free_time;
        var alliance = Player.GetUnionController();
        var canAskForHelp = alliance.CanHelpBuilding(m_build_idu, ZubCityController.HelpResearch)
            || alliance.CanHelpJoinUnion(m_build_idu, ZubCityController.HelpResearch);
        SetText("tech_name", ResearchName);
        SetActive("FreeTechBtn", isFree);
        SetActive("btn_diamond", !isFree);
        SetActive("btn_help", !isFree && canAskForHelp);
        SetActive("btn_speed", !isFree && !canAskForHelp);
        ShowResearchProgress(xWidget<XProgressSlideBar>("info_G"), countdown, price =>
            SetText("diamond_value", price), CloseUI);
    }

    private void AskForHelp()
    {
        // Without a group id there is no alliance to ask, so the player is sent to the screen for
        // joining one.
        if (!string.IsNullOrEmpty(City.Group?.GetString("gid")))
        {
            City.HelpBuildingRequest(m_build_idu, "2", _ => CloseUI());
            return;
        }
        CloseUI();
        UIStrongestUnionJoin.Show(true);
    }
}
