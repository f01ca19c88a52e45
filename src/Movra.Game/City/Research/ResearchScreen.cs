namespace Movra.Game;

/// <summary>
/// Base class of the institute's screens. They are opened with the argument "build_idu", the id of the institute's
/// slot.
/// </summary>
public abstract class ResearchScreen : PlayerScreen
{
    private const int ResearchItemType = 14, PriceUpdateSeconds = 10;

    /// <summary>Seconds until the running research ends; 0 or less if there is none.</summary>
    protected int ResearchSecondsLeft => Building.GetInt("end_time") - Now;

    /// <summary>The technology that is being researched, or the last one if there is no research.</summary>
    protected string m_upgrading_tech_id => Building.GetString("tech_id");

    protected int m_upgrading_tech_type =>
        ZubCityController.FindInstituteTechData(m_upgrading_tech_id).GetInt("tech_type");

    protected JsonTree? ResearchRow => ZubCityController.FindInstituteTechData(m_upgrading_tech_id)
        .GetSubJsonTree($"{m_upgrading_tech_id}.{Building.GetInt("tech_lv")}");

    protected string ResearchName => $"{TechRules.NameOf(m_upgrading_tech_id)} Lv.{Building.GetInt("tech_lv")}";

    [Callable]
    public void UpdateUI() => Draw();

    protected static void CloseInstitute()
    {
        foreach (var screen in (ReadOnlySpan<string>)["TechnologyTechItemUI", "TechnologyTechUI", "InstituteTechUI"])
            UIMgr.instance.CloseUI(screen);
    }

    protected void FinishForFree(Action onFinished) =>
        City.FreeStudyTech(m_upgrading_tech_type, m_upgrading_tech_id, m_build_idu, WhileOpen(_ => onFinished()), true);

    /// <summary>
    /// Opens the speed-up items. After the use of an item, finishes the research if the remaining time is short enough
    /// to be free.
    /// </summary>
    /// <param name="onContinue">Called after the use of an item if the research goes on.</param>
    protected void ShowSpeedUpItems(Action onContinue) => UIUseSpeedItem.Show(
        ResearchItemType, Building.GetInt("end_time"), ResearchRow?.GetInt("need_time") ?? 0, m_build_idu,
        choice => City.AccelTechnology(
            choice.GetString("itemId"), choice.GetInt("use_num"), m_build_idu, ResearchItemType,
            new XUIEventCallback(this, _ =>
            {
                if (ResearchSecondsLeft < Lord.vip_free_time)
                    FinishForFree(CloseInstitute);
                else
                    onContinue();
            })),
        true, true);

    /// <summary>
    /// Shows the progress bar and the countdown of the research. Redraws the screen when the research can be finished
    /// for free.
    /// </summary>
    /// <param name="showPrice">Called every few seconds with the price of finishing the research, unless that is
    /// free.</param>
    protected void ShowResearchProgress(XProgressSlideBar bar, XCountdown countdown, Action<int> showPrice,
        StdCallbackFunc onFinished)
    {
        var (secondsLeft, freeSeconds) = (ResearchSecondsLeft, Lord.vip_free_time);
        bar.StartProgress(secondsLeft, Math.Max(secondsLeft, ResearchRow?.GetInt("need_time") ?? 0), false);
        if (secondsLeft <= freeSeconds)
            countdown.StartCountdown(secondsLeft, onFinished);
        else
            countdown.StartCountdownSpecialTimer(
                secondsLeft, freeSeconds, XCountdown.GetModeBySeconds(secondsLeft), Draw, PriceUpdateSeconds,
                () => showPrice(Items.GetNeedDiamond("T", ResearchSecondsLeft)));
    }
}
