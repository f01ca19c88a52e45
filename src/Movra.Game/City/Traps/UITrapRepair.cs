/*
 * Switches between two states, depending on whether the store holds repair_data. Without it, the
 * player chooses damaged traps, sees the costs and starts a normal or instant repair. With it, the
 * choice is locked to the traps under repair and a timer runs, which can be shortened or
 * cancelled. UpdateUI rebuilds either state from the store, and the end of the timer leads back to
 * it, so a finished repair is completed there.
 */
namespace Movra.Game;

/// <summary>Lets the player repair damaged traps.</summary>
public class UITrapRepair : TroopScreen
{
    private const string WorkName = "repair";

    /// <summary>
    /// Set by UpdateCosts with each change of the selection and read through a lambda by the price
    /// confirmation.
    /// </summary>
    private int m_need_diamond;

    private static JsonTree? RunningRepair => Store.GetSubJsonTree("wall_data.repair_data");

    private XTroopChoice Choice => xWidget<XTroopChoice>("Choice");

    public static void Show(string build_id, int build_lv) =>
        UIMgr.instance.ShowUI("TrapRepairUI", JsonTree.Create("build_id", build_id, "build_lv", build_lv));

    [Callable]
    public void UpdateUI()
    {
        // Has to come before the counts are read, since completing a repair changes them. If no
        // repair is running, the comparison with null is false and the step is skipped.
        if (RunningRepair?.GetInt("end_time") <= Now)
            CompleteRepair(RunningRepair);
        var damaged = TroopTable.GetCounts(Store.GetSubJsonTree("wall_data.traps_list"), "hurt");
        Choice.Fill(damaged, _ => UpdateCosts(), static kind =>
            UIDestroyTrap.Show(kind.id, NumberFormat.ToInvariant(kind.count), UIDestroyTrap.Damaged));
        SetText("HurtNum",
            NameValue("Rampart_7",
                NumberFormat.Fraction(damaged.Sum(static kind => kind.count), WallEffect.GetInt("trap_num"))));
        SetActive("NoHurtTrapTip", Choice.IsEmpty);
        SetActive("ButtomG", RunningRepair is null);
        SetActive("allSelectBtn", RunningRepair is null);
        SetActive("RepairTrapWidget", RunningRepair != null);
        UpdateCosts();
        if (RunningRepair is not { } repair)
            return;
        // The selection now displays the counts of the running repair instead of the player's
        // choice, and is locked because those can no longer be changed.
        foreach (var kind in damaged)
            Choice.Choose(kind.id, repair.GetInt("traps_list." + kind.id));
        Choice.Lock();
        Object.StartTimer(repair.GetInt("end_time") - Now, repair.GetInt("total_time"), OnRepairChanged);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Store changes can arrive while the player is choosing, so the refill keeps the
        // selection; opening the screen calls UpdateUI directly.
        RedrawOn(() => Choice.RefillKeepingSelection(UpdateUI), "wall_data", BuildingsPath);
        OnTap("allSelectBtn", () => Choice.ChooseAll(true));
        OnTap("RepairBtn", () => StartRepair(0));
        OnTap("SpeedRepairBtn", () => StartRepair(1));
        OnTap("CancelRepair",
            () => UIMgr.instance.ShowOKCancelMessageBox(Text("trap_repair_cancel"),
                () => City.CancelTrapsRepair(_ => OnRepairChanged()), null));
        OnTap("UseItem", SpeedUp);
    }

    protected override void Draw() => UpdateUI();

    /// <summary>Completes a repair that has ended: its traps count as intact again.</summary>
    private static void CompleteRepair(JsonTree repair_data)
    {
        // The changes are collected and applied as one set. Removing repair_data along with them
        // keeps the next UpdateUI from adding the same traps twice. With sum 10, hurt 4 and 3
        // traps repaired, the result is sum 13 and hurt 1.
        var changes = new JsonTree { ["wall_data.repair_data"] = null };
        foreach (var kind in JsonTree.ToID_CountArray(repair_data.GetSubJsonTree("traps_list", JsonTree.Empty)))
        {
            var path = "wall_data.traps_list." + kind.id;
            changes[path + ".sum"] = Store.GetInt(path + ".sum") + kind.count;
            changes[path + ".hurt"] = Math.Max(0, Store.GetInt(path + ".hurt") - kind.count);
        }
        Store.UpdatePropertySet(changes);
    }

    private void OnRepairChanged()
    {
        UpdateUI();
        Refresh("UIMainUI", "CityDefenseWallUI");
    }

    private void UpdateCosts()
    {
        var costs = xWidget<XSoldierRes>("ResInfo");
        var seconds = (int)TroopTable.GetHealOrRepairSeconds(Choice.Chosen);
        costs.ShowTotals(TroopTable.HealOrRepairCost(Choice.Chosen, TroopTable.Round), keepsCells: true);
        SetText("NeedTime", NumberFormat.Duration(seconds));
        SetText("SelectRepairNum", Choice.TotalChosen);
        SetText("NeedDiamond", m_need_diamond = costs.InstantPrice(seconds));
    }

    /// <summary>
    /// Only the normal repair (quick 0) checks that the resources suffice; the instant one (quick
    /// 1) asks the player to confirm the diamond price instead.
    /// </summary>
    private void StartRepair(int quick)
    {
        if (Choice.TotalChosen < 1)
            ShowMessage("Maincity_136");
        else if (quick == 1)
            ConfirmPrice(() => m_need_diamond, ZubShopController.EUseDiamondTipFlag.REPAIR_TRAP, Send);
        else if (xWidget<XSoldierRes>("ResInfo").CheckAffordable())
            Send();

        // Reads the selection when it runs, which for an instant repair is after the confirmation.
        void Send() => City.TrapsRepair(quick, Choice.Chosen, WhileOpen(_ => OnRepairChanged()));
    }

    private void SpeedUp()
    {
        if (RunningRepair is not { } repair)
            return;
        OfferSpeedUp(enItemType.ALL_SPEED_UP, repair.GetInt("end_time"), repair.GetInt("total_time"), WorkName,
            (item, count) =>
                Items.UseSpeedItems(item, count, 2, WorkName, "", reply =>
                {
                    // The new end time is stored before the update, so if the items bring it to
                    // the present or earlier, UpdateUI completes the repair at once.
                    City.SetRepairDataEndTime(reply.GetInt("extra.endTime"));
                    OnRepairChanged();
                }, (int)enItemType.ALL_SPEED_UP));
    }
}
