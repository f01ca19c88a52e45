namespace Movra.Game;

/// <summary>Shows the quick rewards that the player has just claimed.</summary>
public class UIQuickHangupRewards : CampaignScreen
{
    public static void ShowUI(JsonTree reply, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI("QuickHangupRewardsUI", JsonTree.Create("rewards", reply, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xLabel("hangupTime/time").Text = UIQuickHangup.IdleTimeText;
        ShowItems("rewardList", [.. e.ps.GetSubJsonTreeList("rewards.syncItem")
            .Select(static item => new ID_Count(item.GetString("itemId"), item.GetInt("diff")))
            .Where(static item => item.count > 0)]);
        OnTap("takeBtn", CloseUI);
    }

    public override void CloseUI()
    {
        UIMgr.instance.PlaySound("sound/click_finish", SoundVolumeSetting);
        GuaJiController.PlayRewardAni(viewData?.GetSubJsonTree("rewards"));
        (viewData?.GetObject("cb") as StdCallbackFunc)?.Invoke();
        base.CloseUI();
    }
}
