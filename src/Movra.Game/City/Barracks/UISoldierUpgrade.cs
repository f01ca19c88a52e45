namespace Movra.Game;

/// <summary>Promotes soldiers to a higher tier, for the difference in cost and time.</summary>
public class UISoldierUpgrade() : BarracksScreen("upgrade")
{
    private const string TrainingScreen = "TrainingSoldierUI";

    protected override int DurationSeconds =>
        TroopTable.TrainingSeconds(upgradeSoldierId, curNum) - TroopTable.TrainingSeconds(notUpgradeSoldierId, curNum);

    private string notUpgradeSoldierId => Args.GetString("soldierId");

    private string upgradeSoldierId => Args.GetString("upgradeSoldierId");

    private int PromotableCount => City.GetUpgradeSoliderCount(notUpgradeSoldierId);

    public static void Show(JsonTree data) => UIMgr.instance.ShowUI("SoldierUpgradeUI", data);

    /// <param name="maxStats">Values at which the bars for attack, defence and life are full.</param>
    public static void Show(string slotId, string lowerTier, string higherTier,
        (int Attack, int Defence, int Life) maxStats) =>
        Show(JsonTree.Create(
            "soldierId", lowerTier, "upgradeSoldierId", higherTier, "maxAtk", maxStats.Attack,
            "maxDef", maxStats.Defence, "maxHp", maxStats.Life, "build_idu", slotId));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (!HasPlayer)
            return;
        if (WorkRecord != null)
            UIMgr.instance.CloseUI(TrainingScreen);
        else
            UIMgr.instance.OnEvent(TrainingScreen, "RefreshSelectSoldier");
    }

    [Callable]
    public void UpdateUI()
    {
        SetNeedRes();
        ShowSoldier(upgradeSoldierId, (Args.GetInt("maxAtk"), Args.GetInt("maxDef"), Args.GetInt("maxHp")));
        ShowTier(xSubObject("NotUpgradeSoldier"), notUpgradeSoldierId);
        ShowTier(xSubObject("UpgradeSoldier"), upgradeSoldierId);
        SetText("NotUpgradeSoldierNum", $"{PromotableCount:N0} ({City.GetSoliderCount(notUpgradeSoldierId):N0})");
        if (ShowWork(
            static work => Text(work.GetInt("time") > Now ? "soldier_upgrading" : "msg_soldier_upgraded")
                + $" ({Text("Maincity_154", NumberFormat.Grouped(work.GetInt("num")))})", UpdateUI))
            return;
        var maxNum = Math.Min(PromotableCount,
            TroopTable.GetMaxBatchSize(BuildingEffect, Buffs.GetTotalBuffValue(TroopTable.BatchSizeBuff)));
        SetCountRange(maxNum, City.GetNumBySelfRes(needRes, maxNum));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(() => RedrawKeepingCount(UpdateUI), "soldier_list", "update_buff", "time_buff");
        OnTap("UpgradeBtn", () => Promote(0));
        OnTap("SpeedUpgradeBtn", () => Promote(1));
        OnTap("FinishBtn", () => FinishPromotion(0));
        OnTap("DiamondUpgradeBtn",
            () => ConfirmFinishPrice(
                () => WorkSecondsLeft, ZubShopController.EUseDiamondTipFlag.SOLDIER_UPGRADE, () => FinishPromotion(1)));
        OnTap("SpeedUpBtn", () => ShowSpeedUpItems((item, count) =>
            City.AccelUpgradeSoldier(item, count, m_build_idu, (int)enItemType.TRAIN_SPEED_UP,
                WhileOpen(_ => UpdateUI()))));
    }

    protected override void Draw() => UpdateUI();

    private void SetNeedRes()
    {
        var lowerTierCost = City.UpdateByBuff(notUpgradeSoldierId, TroopTable.Cost(notUpgradeSoldierId));
        needRes = City.UpdateByBuff(upgradeSoldierId, TroopTable.Cost(upgradeSoldierId));
        foreach (var code in needRes.GetKeys())
            needRes[code] = needRes.GetFloat(code) - lowerTierCost.GetFloat(code);
    }

    private void Promote(int quick)
    {
        if (!CheckCountSelected() || (quick == 0 && !CostView.CheckAffordable()))
            return;
        var count = curNum;
        City.UpgradeSoldier(quick, notUpgradeSoldierId, upgradeSoldierId, count, m_build_idu, WhileOpen(_ =>
        {
            if (quick == 1)
            {
                ShowPromoted(count);
                return;
            }
            ShowMessage("msg_soldier_upgrading");
            UpdateUI();
        }));
    }

    private void FinishPromotion(int type) =>
        City.FinishSoldierUp(m_build_idu, type, WhileOpen(reply => ShowPromoted(reply.GetInt("num"))));

    private void ShowPromoted(int count)
    {
        ShowMessage($"{Text("msg_soldier_upgraded")} +{count}");
        if (PromotableCount < 1)
            CloseUI();
        else
            UpdateUI();
    }
}
