namespace Movra.Game;

/// <summary>
/// Shows the rewards of a step of the growth plan: the free reward, and the rewards for players who have bought the
/// plan.
/// </summary>
public class UIGrowthPlanRewards : EventScreen
{
    public static void Show(int index) => Open("GrowthPlanRewardsUI", "index", index);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        OnTap("CheckVipRewardBtn", CloseUI);
        UpdateUI(e.ps.GetInt("index"));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent(UIWelfareActivity.Screen, nameof(UIWelfareActivity.RefreshView));
    }

    private void UpdateUI(int index)
    {
        var row = Table("citygrowth_new", index);
        var isTaken = Store.GetInt($"growthFund.freeStatus.list.{index}") == 1;
        xSubObject("FreeItem").ShowItem(row.Goods("free_reward")[^1]);
        SetActive("Hook", isTaken);
        Object.ShowGoods("VipItems", row.Goods("reward"));
        if (isTaken)
        {
            Object.ShowDisabledButton(Text("word_aReceive"), "GetFreeItemBtn");
            return;
        }
        Object.ShowClaimButton(
            () => Activities.GetGrowthPlanReward(
                index, true, Store.GetInt("growthFund.payment") == 1, WhileOpen(_ => UpdateUI(index))),
            "GetFreeItemBtn");
    }
}
