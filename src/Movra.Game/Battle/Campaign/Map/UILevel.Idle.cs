/*
 * Reads the idle time and the player's progress to set the reward pile, the clock, the chest model
 * and the guide arrow. UpdateMiJingPile redraws the first three and runs again as flying rewards
 * land, while CheckShowArrow picks one target for the arrow. Both are also called from
 * SmartUpdate, so they must be cheap to repeat and must not rely on an earlier call.
 */
namespace Movra.Game;

// Shows the idle rewards collected so far, and an arrow that points at them or at the next fight.
public partial class UILevel
{
    /// <summary>
    /// The chest changes its model only above this: 179 seconds are 2 whole minutes and keep the
    /// first model, 180 seconds switch to the other.
    /// </summary>
    private const int MaxEmptyMinutes = 2;

    /// <summary>
    /// Stays at 0 if the start time lies ahead of the local clock.
    /// </summary>
    private static int IdleSeconds => Math.Max(0, Now - IdleRewards.hangUpTime);

    private static bool IsQuickHangupUnlocked => Campaign.IsPassLevel(MainlineController.Rules.GetString("barrier_on"));

    [Callable]
    public void UpdateMiJingPile()
    {
        // Before the first win no idle time counts, and later the time stops at the maximum, so
        // neither the pile nor the clock can pass it.
        var seconds = Campaign.GetCurrentLevel() == "" ? 0 : Math.Min(IdleSeconds, GuaJiController.MaxIdleSeconds);
        var minutes = seconds / 60;
        xSubObject("MiJingRoot").MutualActivate(PileSize(minutes));
        var clock = xWidget<XCountdown>("idleTime");
        clock.StartIncrease(seconds, XCountdown.MODE.H_M_S, null,
            Campaign.GetCurrentLevel() == "" ? 0 : GuaJiController.MaxIdleSeconds);
        var box = xWidget<XModelPreviewer>("baoxiang");
        box.PreviewModel("preview_fx", minutes > MaxEmptyMinutes ? "ui/baoxiangtiaodong" : "ui/baoxiangdaiji", 1, "",
            false, null);
    }

    public void FlyGuaJiReward(XEvent e)
    {
        const int Pieces = 4;
        if (!IsActive() || e.ps.GetObject("pos") is not Vector3 position)
            return;
        var from = xWidget<XGuaJiPreview>("guajiPreview").ToFullScreenPoint(position);
        // Starts the four pieces at offsets of 0.2, 0.4, 0.6 and 0.8 with delays of 0, 0.1, 0.2
        // and 0.3, so that they don't overlap. Each one gets the pile's update as its callback.
        for (var k = 0; k < Pieces; k++)
            HudMgr.instance.LootWidget(
                from + Vector3.UnitX * (0.2f * (k + 1)), xSubObject("MiJingRoot").GetPosition(), "MiJing",
                xSubObject("MiJingFlowRoot"), out _, 0.1f * k, UpdateMiJingPile);
    }

    public virtual void ShowArrwo(XEvent e)
    {
        if (!IsActive())
            return;
        if (e.ps.GetBool("isShow"))
            NextFrame(_ => CheckShowArrow());
        else
            ArrowManager.RemoveArrow();
    }

    /// <summary>If no other screen is open, points an arrow at what the player should do next.</summary>
    public void CheckShowArrow()
    {
        const int MaxGuidedIdleSeconds = 120;
        var screens = UIMgr.instance;
        if (screens.openingUILoadingCount > 0 || screens.GetCurrentUI() is { isNotice: true })
        {
            // Tries again until the clouds or the flying rewards have gone.
            DelayCall(0.5f, _ => CheckShowArrow());
            return;
        }
        if (screens.GetCurrentUI() != this || screens.CheckUIOpenExceptName(Screen, 1))
            return;
        var hero = WeakGuideManager._guideHero;
        var limit = MainlineController.Rules.GetInt("limit_time_on");
        var isGuided = hero.GetString("heroId") != "";
        // A guided player is sent to the chest sooner: with a limit of 600 the arrow appears after
        // 120 seconds instead of 600, while a limit of 60 holds for both.
        if (IdleSeconds >= (isGuided ? Math.Min(limit, MaxGuidedIdleSeconds) : limit)
            && Campaign.GetCurrentLevel() != "")
        {
            // Points from the side, because an arrow from above would hide the name of the first level.
            PointAt("baoxiang", ArrowDirection.LEFT, isGuided ? 1 : 0);
        }
        else if (isGuided && hero.GetString("type") != "")
        {
            Player.FireEvent("Show_MainUI_Btn_List", JsonTree.Create("isShow", true));
            Player.FireEvent(
                CommonEventName.Show_MainUI_Btn_Arrow,
                JsonTree.Create("targetId", "HERO", "dir", ArrowDirection.BUTTOM, "maskType", 0));
        }
        else if (Campaign.s_cur_chapter == "CP1" || TryClearWaitingTask() || isGuided)
        {
            // In chapter CP1 the condition above ends before TryClearWaitingTask runs, so a
            // waiting task is kept there. Elsewhere the task is used up by this one arrow.
            PointAt("battleBtn", ArrowDirection.BUTTOM, 0);
        }

        void PointAt(string name, ArrowDirection from, int mask) =>
            ArrowManager.ShowArrowAtObj(FindChild(name), from, "", mask, null);
    }

    /// <summary>
    /// Each bound belongs to the smaller size: 30 minutes show no pile, 31 the small one, 300 the
    /// middle one and 301 the big one.
    /// </summary>
    private static string PileSize(int minutes) =>
        minutes switch { > 300 => "big", > 60 => "middle", > 30 => "small", _ => "" };

    /// <summary>
    /// Changes state as well as answering: a second call returns false until another matching task
    /// is waiting.
    /// </summary>
    private static bool TryClearWaitingTask()
    {
        if (TaskManager.instance.waitTask?.type != (int)TASK_SUB_TYPE.PASS_FB)
            return false;
        TaskManager.instance.waitTask = null;
        return true;
    }

    private static void OnQuickHangup()
    {
        if (IsQuickHangupUnlocked)
            UIQuickHangup.ShowUI(CampaignState);
        else
            ShowMessage("barrier_unlock_tips2");
    }

    private void UpdateQuickHangup()
    {
        // The button appears with the first win, even if the feature is still locked.
        // OnQuickHangup then explains the lock, and the red point stays hidden.
        SetActive("quickHangupBtn", Campaign.GetCurrentLevel() != "");
        SetActive("quickHangupBtn/point", IsQuickHangupUnlocked && RedPoints.IsNeedHandle(GuaJiController.RedPoint));
    }
}
