using System.Text.Json.Nodes;

namespace Movra.Server;

// Trains, promotes, dismisses and heals soldiers. Clients add new and healed soldiers to their own data by themselves.
internal sealed partial class BuildingAction
{
    private const string TrainingBuff = "10_spd_train", BatchSizeBuff = "10_train_scaling",
        HealingBuff = "10_spd_treat";

    /// <summary>
    /// Trains soldiers. "quick" is 0 for normal training, 1 to finish at once for diamonds, 2 to use speed-up items.
    /// </summary>
    public void trainSoldier()
    {
        var (slotId, id, count, quick) =
            (Form.Id("build_idu"), Form.Id("soldier_id"), Form.Int("num_soldier"), Form.Int("quick"));
        var row = CheckBatchAndGetRow(slotId, id, count, Player.PermanentBuff(BatchSizeBuff));
        var seconds = TrainingTime(row, count);
        var bill = NewBill().Add(row["need_res"], amount => TroopRule.Cost(CostOf(row, amount), count));
        Player.CountDeed(Deed.Train, count, id);
        if (quick == 1)
            bill.PayAtOnce(seconds);
        else
            bill.Pay();
        if (quick == 2)
            seconds = UseTrainingItems(TroopRule.RoundUpSeconds(
                TroopRule.TrainingTime(row.Long("train_time"), count, Player.GetBuffAsFloat(TrainingBuff))));
        if (quick == 1 || seconds < 1)
        {
            Player.ChangeSoldiers(id, count);
            Reply["end_time"] = 0;
            return;
        }
        Player.GetBuilding(slotId)["train"] = new JsonObject
        {
            ["soldier_id"] = id, ["num"] = count, ["time"] = Now + seconds, ["total_time"] = seconds,
        };
        (Reply["end_time"], Reply["total_time"]) = (Now + seconds, seconds);
    }

    public void finishTrain() => DeliverSoldiers("train", "msg_code_412");

    public void finishSoldierUp() => DeliverSoldiers("upgrade", "msg_code_412");

    /// <summary>Promotes soldiers to a higher tier for the difference in price and time.</summary>
    public void upgradeSoldier()
    {
        var (from, to, count) = (Form.Id("soldier_id"), Form.Id("up_soldier_id"), Form.Int("soldier_num"));
        var (lowerRow, higherRow) = (Player.SoldierRow(from), Player.SoldierRow(to));
        var slotId = Player.Buildings.FirstOrDefault(building =>
            building.Value.Text("build_id") == higherRow.Text("up_need_build")).Key ?? "";
        CheckBatchAndGetRow(slotId, to, count, Player.Buff(BatchSizeBuff));
        if (lowerRow.Int("type") != higherRow.Int("type") || lowerRow.Int("grade") >= higherRow.Int("grade"))
            throw new RefusalException("msg_impossible_upgrade");

        var seconds = Math.Max(0, TrainingTime(higherRow, count) - TrainingTime(lowerRow, count));
        var priceDifference = higherRow["need_res"].Amounts().Select(cost => (cost.Id,
            (long)TroopRule.Cost(
                Math.Max(0, CostOf(higherRow, cost.Amount) - CostOf(lowerRow, lowerRow.Long("need_res." + cost.Id))),
                count)));
        var bill = NewBill().Add(priceDifference.ToTree());
        Player.CountDeed(Deed.Train, count, to);
        Player.ChangeSoldiers(from, -count);
        if (Form.Int("quick") == 1)
        {
            bill.PayAtOnce(seconds);
            Player.ChangeSoldiers(to, count);
            return;
        }
        bill.Pay();
        Player.GetBuilding(slotId)["upgrade"] = new JsonObject
        {
            ["old_soldier_id"] = from, ["soldier_id"] = to, ["num"] = count, ["time"] = Now + seconds,
            ["total_time"] = seconds,
        };
        Reply["end_time"] = Now + seconds;
        Reply["total_time"] = seconds;
    }

    /// <summary>
    /// Dismisses healthy soldiers or, with type 1, wounded ones. Wounded soldiers can't be dismissed while others of
    /// their kind are being healed.
    /// </summary>
    public void fireSoldier()
    {
        var (id, count) = (Form.Id("soldier_id"), Form.Int("num_soldier"));
        var areWounded = Form.Int("type") == 1;
        if (count < 1 || areWounded && Player.Soldiers.Long(id + ".cnum") > 0)
            throw new RefusalException("msg_impossible_upgrade");
        if (areWounded)
            new Hospital(Player).Heal(id, count);
        Player.ChangeSoldiers(id, -count);
        Reply["soldier"] = new JsonObject { [id] = Player.Soldiers[id]!.DeepClone() };
    }

    /// <summary>Heals wounded soldiers: over time with type 0, at once for diamonds with type 1.</summary>
    public void cureSoldier()
    {
        var hospital = Player.GetBuilding(Form.Id("build_idu"), Hospital.BuildingType);
        var chosen = ActionForm.ParseCounts(Form.Tree("cure_json"));
        if (chosen.Count == 0 || Player.Buildings.Any(building => building.Value.Long("curetime") > 0)
            || chosen.Any(c => Player.Soldiers.Long(c.Id + ".hurt") < c.Amount))
            throw new RefusalException("msg_impossible_upgrade");
        var (bill, time) = CreateHealingBill(chosen, share => (long)share);
        var seconds = (long)Player.ReduceByBuff(time, HealingBuff);
        foreach (var (id, count) in chosen)
            Player.CountDeed(Deed.Heal, count, id);
        if (Form.Int("type") == 1)
        {
            bill.PayAtOnce(seconds);
            foreach (var (id, count) in chosen)
                new Hospital(Player).Heal(id, count);
            return;
        }
        bill.Pay();
        foreach (var (id, count) in chosen)
            Player.Soldiers.Set(id + ".cnum", count);
        hospital["curetime"] = Now + seconds;
        hospital["help"] = 0;
        Reply["end_time"] = Now + seconds;
    }

    /// <summary>Completes the healing of soldiers. With type 1, completes it early for diamonds.</summary>
    public void finishCure()
    {
        var hospital = Player.GetBuilding(Form.Id("build_idu"), Hospital.BuildingType);
        var end = hospital.Long("curetime");
        if (end == 0)
            throw new RefusalException("msg_impossible_upgrade");
        if (Form.Int("type") == 1)
            NewBill().PayAtOnce((long)Player.ReduceByBuff(end - Now, HealingBuff));
        else if (end > Now)
            throw TooEarly("msg_code_4", end);
        var cured = new JsonObject();
        foreach (var (id, soldiers) in Player.Soldiers.Where(s => s.Value.Long("cnum") > 0).ToList())
        {
            cured[id] = soldiers.Long("cnum");
            new Hospital(Player).Heal(id, soldiers.Long("cnum"));
        }
        hospital.Remove("curetime");
        Reply["cure"] = cured;
    }

    private long TrainingTime(JsonObject soldier, int count) =>
        (long)MathF.Round(
            TroopRule.TrainingTime(soldier.Long("train_time"), count, Player.GetBuffAsFloat(TrainingBuff)));

    private float CostOf(JsonObject soldier, long amount) =>
        Player.ReduceByBuff(amount, $"{soldier.Text("type")}_{soldier.Text("grade")}_cr");

    /// <summary>
    /// Returns the cost of healing soldiers or repairing traps, and the time in seconds before buffs shorten it.
    /// </summary>
    /// <param name="round">Rounds each amount of a resource to a whole number.</param>
    private (Bill Bill, float Seconds) CreateHealingBill(List<(string Id, long Amount)> chosen, Func<float, long> round)
    {
        var bill = NewBill();
        var seconds = 0f;
        foreach (var (id, count) in chosen)
        {
            var row = Player.SoldierRow(id);
            bill.Add(
                row["need_res"], amount =>
                    round(TroopRule.HealingCost(amount, (float)row.Double("heal_cost_rate"), count)));
            seconds += TroopRule.HealingTime(row.Long("train_time"), (float)row.Double("time_cost_rate"), count);
        }
        return (bill, seconds);
    }

    /// <summary>
    /// Adds a finished batch of soldiers to the army. With type 1, finishes the batch now for diamonds.
    /// </summary>
    private void DeliverSoldiers(string batchKey, string refusalCode)
    {
        var barracks = Player.GetBuilding(Form.Id("build_idu"));
        var batch = barracks.Tree(batchKey) ?? throw new RefusalException("msg_impossible_upgrade");
        var end = batch.Long("time");
        if (Form.Int("type") == 1)
            NewBill().PayAtOnce(end - Now);
        else if (end > Now)
            throw TooEarly(refusalCode, end);
        barracks.Remove(batchKey);
        Player.ChangeSoldiers(batch.Text("soldier_id"), batch.Long("num"));
        Reply["soldier_id"] = batch.Text("soldier_id");
        Reply["num"] = batch.Long("num");
    }

    /// <summary>
    /// Returns the soldier's table row. Refuses if the barracks is busy, or can't train this kind or so many soldiers.
    /// </summary>
    private JsonObject CheckBatchAndGetRow(string slotId, string soldier, int count, double sizeBuff)
    {
        var barracks = Player.GetBuilding(slotId);
        var effect = Player.CurrentBuildingRow(slotId).Tree("effect");
        var limit = BuffRule.Capacity(effect.Long("every_soldier_limit"), (float)sizeBuff);
        if (barracks["train"] != null || barracks["upgrade"] != null || count < 1 || count > limit
            || effect.At("soldier_id") is not JsonArray trainableSoldiers
            || !trainableSoldiers.Any(id => id!.ToString() == soldier))
            throw new RefusalException("msg_impossible_upgrade");
        return Player.SoldierRow(soldier);
    }

    /// <summary>
    /// Shortens a training time with the player's speed-up items, and refunds any excess time as smaller items. Returns
    /// the remaining seconds.
    /// </summary>
    private long UseTrainingItems(long seconds)
    {
        const int TrainingItemType = 13;
        var items = Tables["item"]
            .Where(row => row.Value.Int("type") == TrainingItemType && Player.GetOwnedAmount(row.Key) > 0)
            .OrderByDescending(row => row.Value.Int("sort"))
            .Select(row => row.Key).ToList();
        var (used, smallItems, minutes, secondsLeft) = TroopRule.ChooseItems(
            seconds, items.Select(item => (Player.GetOwnedAmount(item), SecondsOf(item))), SecondsOf("SPDT1"));
        foreach (var (item, count) in items.Zip(used))
            Player.ChangeGoods(item, -count);
        Player.ChangeGoods("SPDT1", smallItems);
        Player.ChangeGoods("SPD1", Math.Max(0, minutes));
        Player.CountDeed(Deed.SpeedUp, seconds - secondsLeft);
        return secondsLeft;

        long SecondsOf(string item) => Math.Max(1, Tables["item"].Long(item + ".effect.spd_soldier"));
    }
}
