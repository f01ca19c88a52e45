namespace Movra.Game;

/// <summary>Promotes soldiers to a higher tier, for the difference of cost and time.</summary>
public class UISoldierUpgrade() : BarracksScreen("upgrade")
{
    private const string Training = "TrainingSoldierUI";

    protected override int Seconds =>
        TroopRules.TrainingSeconds(upgradeSoldierId, curNum) - TroopRules.TrainingSeconds(notUpgradeSoldierId, curNum);

    private string notUpgradeSoldierId => Args.GetString("soldierId");

    private string upgradeSoldierId => Args.GetString("upgradeSoldierId");

    private int Available => City.GetUpgradeSoliderCount(notUpgradeSoldierId);

    public static void Show(JsonTree data) => UIMgr.instance.ShowUI("SoldierUpgradeUI", data);

    /// <param name="best">What the bars of attack, defence and life compare with.</param>
    public static void Show(string build_idu, string from, string to, (int Attack, int Defence, int Life) best) =>
        Show(JsonTree.Create(
            "soldierId", from, "upgradeSoldierId", to, "maxAtk", best.Attack, "maxDef", best.Defence,
            "maxHp", best.Life, "build_idu", build_idu));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (!HasPlayer)
            return;
        if (Work != null)
            UIMgr.instance.CloseUI(Training);
        else
            UIMgr.instance.OnEvent(Training, "RefreshSelectSoldier");
    }

    [Callable]
    public void UpdateUI()
    {
        SetNeedRes();
        ShowSoldier(upgradeSoldierId, (Args.GetInt("maxAtk"), Args.GetInt("maxDef"), Args.GetInt("maxHp")));
        ShowTier(xSubObject("NotUpgradeSoldier"), notUpgradeSoldierId);
        ShowTier(xSubObject("UpgradeSoldier"), upgradeSoldierId);
        SetText("NotUpgradeSoldierNum", $"{Available:N0} ({City.GetSoliderCount(notUpgradeSoldierId):N0})");
        if (ShowWork(
            static work => Text(work.GetInt("time") > Now ? "soldier_upgrading" : "msg_soldier_upgraded")
                + $" ({Text("Maincity_154", NumberFormat.Grouped(work.GetInt("num")))})", UpdateUI))
            return;
        var maxNum = Math.Min(Available,
            TroopRules.BatchLimit(BuildingEffect, Buffs.GetTotalBuffValue(TroopRules.BatchSize)));
        OfferCount(maxNum, City.GetNumBySelfRes(needRes, maxNum));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(() => KeepSelection(UpdateUI), "soldier_list", "update_buff", "time_buff");
        OnTap("UpgradeBtn", () => Promote(0));
        OnTap("SpeedUpgradeBtn", () => Promote(1));
        OnTap("FinishBtn", () => Receive(0));
        OnTap("DiamondUpgradeBtn",
            () => SpendToFinish(
                () => WorkLeft, ZubShopController.EUseDiamondTipFlag.SOLDIER_UPGRADE, () => Receive(1)));
        OnTap("SpeedUpBtn", () => SpeedUp((item, count) =>
            City.AccelUpgradeSoldier(item, count, m_build_idu, (int)enItemType.TRAIN_SPEED_UP,
                WhileOpen(_ => UpdateUI()))));
    }

    protected override void Draw() => UpdateUI();

    private void SetNeedRes()
    {
        var lower = City.UpdateByBuff(notUpgradeSoldierId, TroopRules.Cost(notUpgradeSoldierId));
        needRes = City.UpdateByBuff(upgradeSoldierId, TroopRules.Cost(upgradeSoldierId));
        foreach (var code in needRes.GetKeys())
            needRes[code] = needRes.GetFloat(code) - lower.GetFloat(code);
    }

    private void Promote(int quick)
    {
        if (!HasCount() || (quick == 0 && !Costs.CanAfford()))
            return;
        var count = curNum;
        City.UpgradeSoldier(quick, notUpgradeSoldierId, upgradeSoldierId, count, m_build_idu, WhileOpen(_ =>
        {
            if (quick == 1)
            {
                Promoted(count);
                return;
            }
            ShowMessage("msg_soldier_upgrading");
            UpdateUI();
        }));
    }

    private void Receive(int type) =>
        City.FinishSoldierUp(m_build_idu, type, WhileOpen(reply => Promoted(reply.GetInt("num"))));

    private void Promoted(int count)
    {
        ShowMessage($"{Text("msg_soldier_upgraded")} +{count}");
        if (Available < 1)
            CloseUI();
        else
            UpdateUI();
    }
}
