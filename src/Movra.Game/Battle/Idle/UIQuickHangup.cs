namespace Movra.Game;

/// <summary>Offers the rewards of some idle time at once, a few times a day.</summary>
public class UIQuickHangup : CampaignScreen
{
    private int m_endTime;

    /// <summary>The idle time that one round is worth.</summary>
    public static string Worth => $"[FF0000]{MainlineController.Rules.GetInt("fast_on")} {Text("word_minute")}[FFE5C4]";

    public static void ShowUI(JsonTree msg)
    {
        UIMgr.instance.PlaySound("sound/click_openwin", SoundKind);
        UIMgr.instance.ShowUI("QuickHangupUI", msg);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Renew(e.ps);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("takeBtn", () =>
        {
            if (Idle.remain_get_times < 1)
                ShowMessage("Hangup_Quick_Tips3");
            else if (Idle.gj_reward_price < 1)
                Take();
            else
                Player.Need<ZubShopController>().UseDiamond(
                    Idle.gj_reward_price, Take, null, ZubShopController.EUseDiamondTipFlag.QUICK_HANG_UP, true, true);
        });
    }

    private void Renew(JsonTree state)
    {
        m_endTime = state.GetInt("end_time");
        UpdateUI();
    }

    private void UpdateUI()
    {
        var left = Math.Max(1, m_endTime - Now);
        var price = Idle.gj_reward_price;
        xWidget<XCountdown>("resetTime/time").StartCountdown(left, XCountdown.GetModeBySeconds(left),
            () => Idle.GetHangUpTime(Renew));
        xLabel("desc").Text = $"[FFE5C4]{Text("Hangup_Quick_Tips1", Worth)}\n{Text("Hangup_Quick_Tips2")}";
        xLabel("remainTime/time").SetInt(Math.Max(0, Idle.remain_get_times));
        SetActive("Sprite", price > 0);
        xLabel("Label").Text = price > 0 ? $"{price}" : Text("free_shop");
    }

    private void Take() => GuaJiController.GetQuickHangUpReward(reply =>
    {
        UIMgr.instance.PlaySound("sound/click_finish", SoundKind);
        Idle.get_gj_reward_times++;
        UIQuickHangupRewards.ShowUI(reply, null);
        UpdateUI();
    });
}
