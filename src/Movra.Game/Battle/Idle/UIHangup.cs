namespace Movra.Game;

/// <summary>What has gathered since the player last collected.</summary>
public class UIHangup : CampaignScreen
{
    private static readonly (string Key, string Item)[] s_amounts =
        [("H_DUST", "H_DUST"), ("lord_exp", "EXP_L"), ("HEP", "HEP"), ("M", "M")];

    /// <param name="cb">Runs when the rewards have been collected.</param>
    public static void ShowUI(JsonTree msg, StdCallbackFunc? cb) => Idle.ShowHangUpReward(reply =>
    {
        (reply["hangup"], reply["cb"]) = (msg, cb);
        UIMgr.instance.ShowUI("HangupUI", reply);
    });

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var seconds = Math.Clamp(Now - Idle.hangUpTime, 0, GuaJiController.MaxIdleSeconds);
        xWidget<XCountdown>("hangupTime/time").StartIncrease(seconds, XCountdown.MODE.H_M_S, null,
            GuaJiController.MaxIdleSeconds);
        var level = MainlineController.GetLevelCfg(Campaign.GetCurrentLevel()) ?? JsonTree.Empty;
        xLabel("gemReward/reward").Text = $"+{level.GetInt("crystal"):N0}/{Text("word_minute")}";
        xLabel("expReward/reward").Text = $"+{level.GetInt("hero_exp"):N0}/{Text("word_minute")}";
        var doubled = Player.GetPropController().GetSubJsonTree("double_act.gjBoxDouble", JsonTree.Empty)!;
        SetActive("double", Now >= doubled.GetInt("start_time") && Now < doubled.GetInt("end_time"));
        ShowPile(e.ps);
        if (e.ps.IsSubJsonTree("gj_reward") && WeakGuideManager._guideHero.GetString("heroId") != "")
            ArrowManager.ShowArrowAtObj(FindChild("takeBtn"), ArrowDirection.BUTTOM, "", 0, null);
        AwaitMore();
    }

    /// <summary>The heroes bring something with each full minute.</summary>
    private void AwaitMore()
    {
        var seconds = Now - Idle.hangUpTime;
        if (seconds < GuaJiController.MaxIdleSeconds)
            TimerMgr.instance.SetDelayTimer(this, uiName + nameof(AwaitMore), 61 - seconds % 60, () =>
            {
                AwaitMore();
                GlobalManager.requestMgr.WithSilentErrors(() =>
                    GuaJiController.FollowHangUpReward(WhileOpen(ShowPile)));
            });
    }

    private void ShowPile(JsonTree reply)
    {
        var piled = reply.GetSubJsonTree("gj_reward");
        SetActive("nonReward", piled is null);
        SetActive("takeBtn", piled is not null);
        ShowItems("rewardList", piled is null ? [] :
        [
            .. s_amounts.Select(amount => new ID_Count(amount.Item, piled.GetInt(amount.Key)))
                .Where(static item => item.count != 0),
            .. JsonTree.ToID_CountArray(piled.GetSubJsonTree("item", JsonTree.Empty)!),
        ]);
        Action take = piled is null ? CloseUI : () => GetReward(Args.GetObject("cb") as StdCallbackFunc);
        OnTap("takeBtn", take);
        OnTap("Close", take);
    }

    private void GetReward(StdCallbackFunc? cb) => Idle.GetHangUpReward(reply =>
    {
        Idle.hangUpTime = reply.GetInt("gj_start_time");
        GuaJiController.PlayRewardAni(reply);
        cb?.Invoke();
        CloseUI();
    }, failed: CloseUI);
}
