using System.Text.Json.Nodes;

namespace Movra.Server;

// The wall's durability and traps. Only one batch of traps can be built, and one repaired, at a time.
internal sealed partial class BuildingAction
{
    private Wall Wall => new(Player);

    public void wallView() => Reply["wall_data"] = Wall.View.DeepClone();

    public void wallRepair()
    {
        var wallInfo = Wall.View.GetOrAdd("wall_info");
        if (wallInfo.Long("repair_time") > Now)
            throw new RefusalException("msg_code_4");
        Wall.Repair(Wall.Row.Long("durability"));
        wallInfo["repair_time"] = Now + Wall.Row.Long("service_cd");
        foreach (var key in (string[])["hp", "max_hp", "repair_time"])
            Reply[key] = wallInfo[key]?.DeepClone();
    }

    public void trainTraps()
    {
        var id = Form.Id("id");
        var count = Form.Int("num");
        var atOnce = Form.Int("quick") == 1;
        CheckNoRunningJob("train_data", "Maincity_193");
        if (count < 1 || Wall.Row["trap_id"] is not JsonArray buildableTraps
            || buildableTraps.All(trap => trap!.ToString() != id))
            throw new RefusalException("msg_impossible_upgrade");
        var ownedCount =
            Wall.View["traps_list"].Members().Sum(trap => trap.Value.Long("sum") + trap.Value.Long("hurt"));
        if (ownedCount + count > Wall.Row.Long("trap_num"))
            throw new RefusalException("msg_code_109");
        var row = Player.SoldierRow(id);
        var seconds =
            BuffRule.ReduceAndRound(count * row.Long("train_time"), (float)Player.PermanentBuff("10_spd_trap"));
        Player.CountDeed(Deed.Trap, count, id);
        StartTrapJob(
            "train_data", new JsonObject { [id] = count }, NewBill().Add(row["need_res"], count), seconds, atOnce);
    }

    public void cancelTrainTraps()
    {
        foreach (var (id, count) in RemoveJob("train_data")["traps_list"].Amounts())
        {
            Player.UncountDeed(Deed.Trap, count, id);
            foreach (var (resource, price) in Player.SoldierRow(id)["need_res"].Amounts())
                Player.ChangeGoods(resource, price * count);
        }
    }

    public void delTraps() => DestroyTraps("sum");

    public void delRepairTraps() => DestroyTraps("hurt");

    public void trapsRepair()
    {
        CheckNoRunningJob("repair_data", "Maincity_186");
        var chosen = ActionForm.ParseCounts(Form.Tree("traps_list"));
        if (chosen.Count == 0 || chosen.Any(trap => trap.Amount > Wall.View.Long($"traps_list.{trap.Id}.hurt")))
            throw new RefusalException("msg_impossible_upgrade");
        var (bill, seconds) = CreateHealingBill(chosen, share => (long)MathF.Round(share));
        StartTrapJob("repair_data", chosen.ToTree(), bill, (long)seconds, Form.Int("quick") == 1);
        Reply["traps_list"] = Wall.View["traps_list"]!.DeepClone();
    }

    public void cancelTrapsRepair() => RemoveJob("repair_data");

    /// <summary>Sets the player's own wall on fire if "win" is 1. Clients use this for testing.</summary>
    public void testWall()
    {
        if (Form.Int("win") == 1)
            Wall.SetOnFire();
    }

    /// <summary>
    /// Removes a running trap job and returns its record. Refuses if there is none, for example because the job has
    /// just ended.
    /// </summary>
    private JsonObject RemoveJob(string jobKey) =>
        Wall.View.Remove(jobKey, out var running) && running is JsonObject found
            ? found
            : throw new RefusalException("msg_impossible_upgrade");

    private void CheckNoRunningJob(string jobKey, string errorCode)
    {
        if (Wall.View.Tree(jobKey) is { } running)
            throw TooEarly(errorCode, running.Long("end_time"));
    }

    private void StartTrapJob(string jobKey, JsonObject traps, Bill bill, long seconds, bool atOnce)
    {
        if (atOnce)
            bill.PayAtOnce(seconds, buysAll: jobKey == "train_data");
        else
            bill.Pay();
        Wall.View[jobKey] = new JsonObject
        {
            ["traps_list"] = traps,
            ["num"] = traps.Amounts().Sum(trap => trap.Amount),
            ["start_time"] = Now,
            ["end_time"] = atOnce ? Now : Now + seconds,
            ["total_time"] = seconds,
        };
        Wall.FinishTraps();
        Reply[jobKey] = Wall.View[jobKey]?.DeepClone();
    }

    private void DestroyTraps(string countKey)
    {
        var path = $"traps_list.{Form.Id("id")}.{countKey}";
        var count = Form.Int("num");
        if (count < 1 || Wall.View.Tree("repair_data") != null && countKey == "hurt")
            throw new RefusalException("msg_impossible_upgrade");
        if (Wall.View.At(path) != null)
            Wall.View.Set(path, Math.Max(0, Wall.View.Long(path) - count));
    }
}
