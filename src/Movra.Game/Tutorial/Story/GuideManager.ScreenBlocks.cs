/*
 * Carries out the script steps that lead the player back to the city or scroll a screen, and
 * decides the jumps of CheckAndGoto. RunScript calls CheckAndGoto itself and starts the other
 * steps through RunCommand. Widget paths can depend on the script's parameters or on saved values,
 * which GetWidgetpath fills in for both the scrolling and the jump conditions.
 */
namespace Movra.Game;

// The commands of guide scripts that control the city and its screens.
public partial class GuideManager
{
    public static IEnumerator BackToCity()
    {
        if (GlobalManager.instance.currentState?.name != "City")
            yield return CityMgr.instance.EnterCityAsync(new JsonTree());
    }

    /// <summary>
    /// Returns the "widget_path", with its placeholder replaced by the value that "widget_path_condition" refers to.
    /// </summary>
    public static string GetWidgetpath(JsonTree cfg, JsonTree parameters)
    {
        var (path, condition) = (cfg.GetString("widget_path"), cfg.GetString("widget_path_condition"));
        // The condition names the source of the value. Most are keys in parameters, while the
        // daily cave uses the weekday as a number, with Sunday as 0.
        object? value = condition switch
        {
            "hero_id" or "slot_id" or "skill_idx" or "handbook_type" or "handbook_id" or "task_id" or "fruit_id" =>
                parameters.GetString(condition),
            "fruit_exp_item_id" => parameters.GetString("item_id"),
            "on_daily_task_cave_scroll" => (int)GlobalManager.instance.todayResetTime.DayOfWeek,
            "property" => Store.GetInt(cfg.GetString("property")),
            "master_hero_id" => Store.GetString("master_hero"),
            _ => null,
        };
        // The path is a format string: "list/item_{0}" with the value 7 becomes "list/item_7".
        // With an unknown condition it is returned as it stands, without formatting.
        return value is null ? path : string.Format(CultureInfo.InvariantCulture, path, value);
    }

    public static IEnumerator ScrollUIWidgetOnView(JsonTree cfg, JsonTree parameters)
    {
        if (cfg.GetString("ui") is { Length: > 0 } screen)
        {
            // GetUI's result is used without a null check below, so the screen must be active
            // first. A missing widget or scroll view only skips the scrolling.
            yield return WaitUntil(ShortPoll, () => UIMgr.instance.IsUIActive(screen));
            if (UIMgr.instance.GetUI(screen)!.FindDeep(GetWidgetpath(cfg, parameters)) is { } widget)
                widget.GetComponentInParent<ScrollView>()?.Show(widget);
        }
        yield return Wait.Seconds(SecondsOf(cfg));
        yield return null;
    }

    public static IEnumerator ScrollUIOnCenter(JsonTree cfg, JsonTree parameters)
    {
        if (cfg.GetString("ui") is { Length: > 0 } screen)
        {
            yield return WaitUntil(ShortPoll, () => UIMgr.instance.IsUIActive(screen));
            // Here the pause comes before the event, so the screen has been active for a while
            // when it is told to change its page.
            yield return Wait.Seconds(SecondsOf(cfg));
            UIMgr.instance.OnEvent(screen, cfg.GetString("OnEvent"), JsonTree.Create("param_1", cfg["page"]));
        }
        yield return null;
    }

    /// <summary>Whether the script jumps to the step whose number is in "goto".</summary>
    public bool CheckAndGoto(JsonTree cfg, JsonTree parameters) => cfg.GetString("goto_condition") switch
    {
        "daily_task_cave_scroll_had_get" => !m_taskCtrl!.IsCanTakeReward(GetWidgetpath(cfg, parameters)),
        "daily_task_upgrade_skill_can_take" => m_taskCtrl!.IsCanTakeReward(GetWidgetpath(cfg, parameters)),
        "is_auto_battle" => Battle?.IsTeamAutoUseActiveSkill() == true,
        _ => false,
    };

    /// <summary>
    /// Zero or a negative number becomes 0.1 seconds; 2.5 stays 2.5.
    /// </summary>
    private static float SecondsOf(JsonTree cfg) => cfg.GetFloat("second") is > 0 and var seconds ? seconds : ShortPoll;
}
