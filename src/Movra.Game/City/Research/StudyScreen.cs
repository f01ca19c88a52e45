namespace Movra.Game;

/// <summary>Base of the screens of the institute; "build_idu" is its slot.</summary>
public abstract class StudyScreen : PlayerScreen
{
    private const int ResearchItems = 14, PriceEvery = 10;

    /// <summary>The seconds that the running study still takes; not above 0 without one.</summary>
    protected int StudyLeft => Building.GetInt("end_time") - Now;

    /// <summary>The technology that is or was last studied.</summary>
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

    protected void FinishFree(Action done) =>
        City.FreeStudyTech(m_upgrading_tech_type, m_upgrading_tech_id, m_build_idu, WhileOpen(_ => done()), true);

    /// <summary>Offers speed-up items. A study that they bring into the free time is finished at once.</summary>
    /// <param name="goesOn">Called when it wasn't.</param>
    protected void SpeedUpStudy(Action goesOn) => UIUseSpeedItem.Show(
        ResearchItems, Building.GetInt("end_time"), StudyRow?.GetInt("need_time") ?? 0, m_build_idu,
        choice => City.AccelTechnology(
            choice.GetString("itemId"), choice.GetInt("use_num"), m_build_idu, ResearchItems,
            new XUIEventCallback(this, _ =>
            {
                if (StudyLeft < Lord.vip_free_time)
                    FinishFree(CloseInstitute);
                else
                    goesOn();
            })),
        true, true);

    /// <summary>Runs the study's bar and countdown. The screen is drawn anew when the free time begins.</summary>
    /// <param name="price">Hears what finishing costs, every few seconds.</param>
    protected void RunStudy(XProgressSlideBar bar, XCountdown countdown, Action<int> price, StdCallbackFunc over)
    {
        var (left, free) = (StudyLeft, Lord.vip_free_time);
        bar.StartProgress(left, Math.Max(left, StudyRow?.GetInt("need_time") ?? 0), false);
        if (left <= free)
            countdown.StartCountdown(left, over);
        else
            countdown.StartCountdownSpecialTimer(
                left, free, XCountdown.GetModeBySeconds(left), Draw, PriceEvery,
                () => price(Items.GetNeedDiamond("T", StudyLeft)));
    }
}
