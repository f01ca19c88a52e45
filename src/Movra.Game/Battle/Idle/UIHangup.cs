namespace Movra.Game;

/// <summary>Shows the idle rewards that have accumulated since the player last collected them.</summary>
public class UIHangup : CampaignScreen
{
    private static readonly (string Key, string Item)[] s_rewardAmounts =
        [("H_DUST", "H_DUST"), ("lord_exp", "EXP_L"), ("HEP", "HEP"), ("M", "M")];

    /// <param name="cb">Called when the player has collected the rewards.</param>
    public static void ShowUI(JsonTree idleState, StdCallbackFunc? cb) => IdleRewards.ShowHangUpReward(reply =>
    {
        (reply["hangup"], reply["cb"]) = (idleState, cb);
        UIMgr.instance.ShowUI("HangupUI", reply);
    });

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var seconds = Math.Clamp(Now - IdleRewards.hangUpTime, 0, GuaJiController.MaxIdleSeconds);
        xWidget<XCountdown>("hangupTime/time").StartIncrease(seconds, XCountdown.MODE.H_M_S, null,
            GuaJiController.MaxIdleSeconds);
        var level = MainlineController.GetLevelCfg(Campaign.GetCurrentLevel()) ?? JsonTree.Empty;
        xLabel("gemReward/reward").Text = $"+{level.GetInt("crystal"):N0}/{Text("word_minute")}";
        xLabel("expReward/reward").Text = $"+{level.GetInt("hero_exp"):N0}/{Text("word_minute")}";
        var doubleEvent = Player.GetPropController().GetSubJsonTree("double_act.gjBoxDouble", JsonTree.Empty)!;
        SetActive("double", Now >= doubleEvent.GetInt("start_time") && Now < doubleEvent.GetInt("end_time"));
        ShowRewards(e.ps);
        if (e.ps.IsSubJsonTree("gj_reward") && WeakGuideManager._guideHero.GetString("heroId") != "")
            ArrowManager.ShowArrowAtObj(FindChild("takeBtn"), ArrowDirection.BUTTOM, "", 0, null);
        ScheduleRefresh();
    }

    /// <summary>Refreshes the rewards after each full minute, because the heroes gain something every minute.</summary>
    private void ScheduleRefresh()
    {
        var seconds = Now - IdleRewards.hangUpTime;
        if (seconds < GuaJiController.MaxIdleSeconds)
            TimerMgr.instance.SetDelayTimer(this, uiName + nameof(ScheduleRefresh), 61 - seconds % 60, () =>
            {
                ScheduleRefresh();
                GlobalManager.requestMgr.WithSilentErrors(() =>
                    GuaJiController.RefreshHangUpReward(WhileOpen(ShowRewards)));
            });
    }

    private void ShowRewards(JsonTree reply)
    {
        var accumulated = reply.GetSubJsonTree("gj_reward");
        SetActive("nonReward", accumulated is null);
        SetActive("takeBtn", accumulated is not null);
        ShowItems("rewardList", accumulated is null ? [] :
        [
            .. s_rewardAmounts.Select(amount => new ID_Count(amount.Item, accumulated.GetInt(amount.Key)))
                .Where(static item => item.count != 0),
            .. JsonTree.ToID_CountArray(accumulated.GetSubJsonTree("item", JsonTree.Empty)!),
        ]);
        Action claim = accumulated is null ? CloseUI : () => GetReward(Args.GetObject("cb") as StdCallbackFunc);
        OnTap("takeBtn", claim);
        OnTap("Close", claim);
    }

    private void GetReward(StdCallbackFunc? cb) => IdleRewards.GetHangUpReward(reply =>
    {
        IdleRewards.hangUpTime = reply.GetInt("gj_start_time");
        GuaJiController.PlayRewardAni(reply);
        cb?.Invoke();
        CloseUI();
    }, failed: CloseUI);
}
