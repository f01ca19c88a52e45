namespace Movra.Game;

/// <summary>Base class of the institute's screens. The argument "build_idu" is the institute's slot.</summary>
public abstract class StudyScreen : PlayerScreen
{
    private const int ResearchItemType = 14, PriceUpdateSeconds = 10;

    /// <summary>Seconds until the running study ends; 0 or less without a study.</summary>
    protected int StudySecondsLeft => Building.GetInt("end_time") - Now;

    /// <summary>The technology that is being studied, or that was studied last.</summary>
    protected string m_upgrading_tech_id => Building.GetString("tech_id");

    protected int m_upgrading_tech_type =>
        ZubCityController.FindInstituteTechData(m_upgrading_tech_id).GetInt("tech_type");

    protected JsonTree? StudyRow => ZubCityController.FindInstituteTechData(m_upgrading_tech_id)
        .GetSubJsonTree($"{m_upgrading_tech_id}.{Building.GetInt("tech_lv")}");

    protected string StudyName => $"{TechRules.NameOf(m_upgrading_tech_id)} Lv.{Building.GetInt("tech_lv")}";

    [Callable]
    public void UpdateUI() => Draw();

    protected static void CloseInstitute()
    {
        foreach (var screen in (ReadOnlySpan<string>)["TechnologyTechItemUI", "TechnologyTechUI", "InstituteTechUI"])
            UIMgr.instance.CloseUI(screen);
    }

    protected void FinishForFree(Action done) =>
        City.FreeStudyTech(m_upgrading_tech_type, m_upgrading_tech_id, m_build_idu, WhileOpen(_ => done()), true);

    /// <summary>
    /// Offers speed-up items. After their use, finishes the study if the remaining time is short enough to be free.
    /// </summary>
    /// <param name="onContinue">Called if the study continues.</param>
    protected void SpeedUpStudy(Action onContinue) => UIUseSpeedItem.Show(
        ResearchItemType, Building.GetInt("end_time"), StudyRow?.GetInt("need_time") ?? 0, m_build_idu,
        choice => City.AccelTechnology(
            choice.GetString("itemId"), choice.GetInt("use_num"), m_build_idu, ResearchItemType,
            new XUIEventCallback(this, _ =>
            {
                if (StudySecondsLeft < Lord.vip_free_time)
                    FinishForFree(CloseInstitute);
                else
                    onContinue();
            })),
        true, true);

    /// <summary>
    /// Shows the study's progress bar and countdown. Redraws the screen when the study can be finished for free.
    /// </summary>
    /// <param name="showPrice">Called every few seconds with the price of finishing the study.</param>
    protected void ShowStudyProgress(XProgressSlideBar bar, XCountdown countdown, Action<int> showPrice,
        StdCallbackFunc onFinished)
    {
        var (left, free) = (StudySecondsLeft, Lord.vip_free_time);
        bar.StartProgress(left, Math.Max(left, StudyRow?.GetInt("need_time") ?? 0), false);
        if (left <= free)
            countdown.StartCountdown(left, onFinished);
        else
            countdown.StartCountdownSpecialTimer(
                left, free, XCountdown.GetModeBySeconds(left), Draw, PriceUpdateSeconds,
                () => showPrice(Items.GetNeedDiamond("T", StudySecondsLeft)));
    }
}
