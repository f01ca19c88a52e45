namespace Movra.Game;

/// <summary>Lets the player claim the rewards for a fixed amount of idle time at once, a few times a day.</summary>
public class UIQuickHangup : CampaignScreen
{
    private int m_endTime;

    /// <summary>The idle time whose rewards the player gets with each claim, as coloured text.</summary>
    public static string IdleTimeText =>
        $"[FF0000]{MainlineController.Rules.GetInt("fast_on")} {Text("word_minute")}[FFE5C4]";

    public static void ShowUI(JsonTree state)
    {
        UIMgr.instance.PlaySound("sound/click_openwin", SoundVolumeSetting);
        UIMgr.instance.ShowUI("QuickHangupUI", state);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        SetState(e.ps);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("takeBtn", () =>
        {
            if (IdleRewards.remain_get_times < 1)
                ShowMessage("Hangup_Quick_Tips3");
            else if (IdleRewards.gj_reward_price < 1)
                ClaimReward();
            else
                Player.Need<ZubShopController>().UseDiamond(
                    IdleRewards.gj_reward_price, ClaimReward, null, ZubShopController.EUseDiamondTipFlag.QUICK_HANG_UP,
                    true,
                    true);
        });
    }

    private void SetState(JsonTree state)
    {
        m_endTime = state.GetInt("end_time");
        UpdateUI();
    }

    private void UpdateUI()
    {
        var remainingSeconds = Math.Max(1, m_endTime - Now);
        var price = IdleRewards.gj_reward_price;
        xWidget<XCountdown>("resetTime/time")
            .StartCountdown(remainingSeconds, XCountdown.GetModeBySeconds(remainingSeconds),
            () => IdleRewards.GetHangUpTime(SetState));
        xLabel("desc").Text = $"[FFE5C4]{Text("Hangup_Quick_Tips1", IdleTimeText)}\n{Text("Hangup_Quick_Tips2")}";
        xLabel("remainTime/time").SetInt(Math.Max(0, IdleRewards.remain_get_times));
        SetActive("Sprite", price > 0);
        xLabel("Label").Text = price > 0 ? $"{price}" : Text("free_shop");
        xWidget<Widget>("takeBtn").SetGrey(IdleRewards.remain_get_times < 1);
    }

    private void ClaimReward() => GuaJiController.GetQuickHangUpReward(reply =>
    {
        UIMgr.instance.PlaySound("sound/click_finish", SoundVolumeSetting);
        IdleRewards.get_gj_reward_times++;
        UIQuickHangupRewards.ShowUI(reply, null);
        UpdateUI();
    });
}
