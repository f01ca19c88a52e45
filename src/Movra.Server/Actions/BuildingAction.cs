using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Handles requests about the city: buildings, soldiers, research, alchemy, the refuge and the wall.</summary>
internal sealed partial class BuildingAction : GameAction
{
    private Construction Construction => new(Player);

    /// <summary>Constructs a building in an empty slot. If "queue" is 0, finishes it at once for diamonds.</summary>
    public void add()
    {
        var (slotId, type) = (Form.Id("index"), Form.Id("build_id"));
        var level = BuildingRule.FirstLevel(type);
        var row = Player.BuildingRow(type, level) ?? throw new RefusalException("msg_impossible_upgrade");
        var slotRow = Tables["building_pos"].Tree(slotId) ?? throw new RefusalException("msg_impossible_upgrade");
        if (Player.Buildings[slotId] != null || slotRow.Text("type") != row.Text("type") || row.Int("upgrade") == 0)
            throw new RefusalException("msg_impossible_upgrade");
        var castleLevel = Player.FinishedLevel(Player.CastleSlot);
        if (castleLevel < slotRow.Int("unlock_b1_lv") || Player.Data.Int("highAttack.pass") < slotRow.Int("dup_id"))
            throw new RefusalException("msg_code_102");
        var limits = Tables["building_num"].Tree($"{BuildingRule.LimitRow(castleLevel)}");
        var builtCount = Player.Buildings.Count(b => b.Value.Text("build_id") == type);
        if (builtCount >= (limits?[type] == null ? 1 : limits.Int(type)))
            throw new RefusalException("msg_impossible_upgrade");
        CheckConditions(row);

        var atOnce = Form.Int("queue") == 0;
        var seconds = PayForConstruction(row, atOnce);
        Player.Buildings[slotId] = new JsonObject { ["build_id"] = type, ["build_lv"] = level, ["build_idu"] = slotId,
            ["start_time"] = Now };
        if (atOnce)
            Construction.Finish(slotId);
        else
            Reply["end_time"] = Construction.Start(slotId, Form.Int("queue"), seconds);
        Reply["building"] = BuildingRecord(slotId);
    }

    public void buildingUpgrade()
    {
        var slotId = Form.Id("build_idu");
        var row = RequireNextLevelRow(slotId);
        var seconds = PayForConstruction(row, atOnce: false);
        RaiseLevel(slotId);
        Reply["end_time"] = Construction.Start(slotId, Form.Int("queue"), seconds);
        Reply["building"] = BuildingRecord(slotId);
    }

    /// <summary>
    /// Finishes a building's running construction for diamonds. If there is none, raises the building by one level at
    /// once instead, also for diamonds.
    /// </summary>
    public void immediatelyBuildingUpgrade()
    {
        var slotId = Form.Id("build_idu");
        if (Construction.QueueOf(slotId) is { } running)
        {
            NewBill().PayAtOnce(running.Entry.Long("time") - Now);
            Construction.Finish(slotId);
        }
        // Does nothing if "running" is 1: the client wanted to finish a construction that has ended by itself in the
        // meantime.
        else if (Form.Int("running") == 0)
        {
            PayForConstruction(RequireNextLevelRow(slotId), atOnce: true);
            RaiseLevel(slotId);
            Construction.Finish(slotId);
        }
        Reply["building"] = BuildingRecord(slotId);
    }

    /// <summary>Finishes a construction for free if its remaining time is short enough.</summary>
    public void freeBuild()
    {
        var slotId = Form.Id("build_idu");
        if (Construction.QueueOf(slotId) is not { } running)
            return;
        if (running.Entry.Long("time") - Now > Player.FreeSpeedUpSeconds)
            throw TooEarly("msg_code_434", running.Entry.Long("time"));
        Construction.Finish(slotId);
    }

    /// <summary>Demolishes a building after collecting its production.</summary>
    public void agreeDelet()
    {
        var slotId = Form.Id("build_idu");
        var building = Player.GetBuilding(slotId);
        if (Player.IsUnderConstruction(slotId) || Player.CurrentBuildingRow(slotId).Int("removable") == 0)
            throw new RefusalException("msg_impossible_upgrade");
        if (building.Text("build_id") == Hospital.BuildingType && Player.Soldiers.Any(s => s.Value.Long("hurt") > 0))
            throw new RefusalException("Maincity_171");
        Player.CollectProduction(slotId);
        Construction.Remove(slotId);
    }

    /// <summary>Collects what the buildings in the given slots have produced.</summary>
    public void win()
    {
        var produced = new JsonObject();
        foreach (var slotId in RequestedSlots())
        {
            var (resource, amount) = Player.CollectProduction(slotId);
            if (amount > 0)
                produced[slotId] = new JsonObject { [resource] = amount };
        }
        Player.CountDeed(Deed.Harvest, produced.Count);
        Reply["build_list_win"] = produced;
        Reply["money"] = Player.Data.At("user_info.score")!.DeepClone();
    }

    /// <summary>
    /// Confirms that the player has seen a building's new star. Refuses if the building has no unconfirmed star,
    /// because clients raise the displayed level after each confirmation.
    /// </summary>
    public void delBuildingTips()
    {
        var building = Player.GetBuilding(Form.Id("build_idu"));
        building["tips"] = building.Int("tips") > 0 ? 0 : throw new RefusalException("msg_impossible_upgrade");
    }

    /// <summary>Rents the second construction queue, or extends the current rental.</summary>
    public void buySecondQueue()
    {
        var (item, count) = (Form.Id("item_id"), Form.Int("num"));
        if (item != "BUILD_HIRE")
            throw new RefusalException("msg_use_failed");
        Player.UseOrBuy(item, count);
        var start = Math.Max(Now, Construction.Queues.Long("2.queue_time"));
        var end = start + Tables["item"].Long(item + ".time") * count;
        Construction.Queues.Set("2.queue_time", end);
        Reply["end_time"] = end;
    }

    /// <summary>
    /// Uses speed-up items on a construction or, with type 7, on research. Doesn't report the used items as a change,
    /// because clients subtract the number in "num_item" themselves.
    /// </summary>
    public void buildUseItem()
    {
        var (slotId, item) = (Form.Id("build_idu"), Form.Id("item_id"));
        var running = Form.Int("type") == 7 ? TimedJob.Research(Player, slotId) : TimedJob.Construction(Player, slotId);
        var count = running.CountUseful(Player, Tables, item, Form.Int("num_item"));
        Hallows.UseItems(Player, Form.Id("hallowsId"), item, count, silently: true);
        (Reply["end_time"], Reply["num_item"]) = (running.Shorten(Player, Tables, item, count), count);
    }

    private IEnumerable<string> RequestedSlots()
    {
        try
        {
            return (JsonSerializer.Deserialize<int[]>(Form.Text("build_list")) ?? []).Distinct()
                .Select(slot => slot.ToString());
        }
        catch (JsonException)
        {
            throw new RefusalException("msg_impossible_upgrade");
        }
    }

    /// <summary>Returns the row of the building's next level. Refuses if the player may not upgrade to it.</summary>
    private JsonObject RequireNextLevelRow(string slotId)
    {
        var building = Player.GetBuilding(slotId);
        if (Player.IsUnderConstruction(slotId))
            throw new RefusalException("msg_buildQueue_full");
        // Refuses while the building has an unconfirmed star ("tips"), because clients show an outdated price before
        // the confirmation.
        if (building.Int("tips") > 0
            || Player.BuildingRow(building.Text("build_id"), building.Int("build_lv") + 1) is not { } row)
            throw new RefusalException("msg_impossible_upgrade");
        if (building.Int("build_lv") == BuildingRule.MaxLevelWithoutStars
            && !Player.Buildings.Any(other => other.Value.Text("build_id") == BuildingRule.StarTower))
            throw new RefusalException("msg_code_102");
        CheckConditions(row);
        return row;
    }

    private void CheckConditions(JsonObject row)
    {
        if (Player.Data.Int("lord.lv") < row.Int("lord_lv")
            || row["need_build"].Amounts().Any(requirement => Player.HighestLevel(requirement.Id) < requirement.Amount))
            throw new RefusalException("msg_code_102");
    }

    /// <summary>Charges the price of a level and returns its construction time in seconds.</summary>
    private long PayForConstruction(JsonObject row, bool atOnce)
    {
        var (loginFactor, costBuff) = (Player.LoginFactor("spd_build_res"), Player.GetBuffAsFloat("10_spd_build_res"));
        var seconds = BuildingRule
            .CalculateConstructionSeconds(row.Long("need_time"), Player.GetBuffAsFloat("10_spd_build"), loginFactor);
        var bill = NewBill()
            .Add(row["need_res"], amount => BuildingRule.Cost(amount, costBuff, loginFactor))
            .Add(row["need_item"]);
        if (atOnce)
            bill.PayAtOnce(seconds - Player.FreeSpeedUpSeconds);
        else
            bill.Pay();
        return seconds;
    }

    /// <summary>Raises a building by one level and gives the player the level's reward.</summary>
    private void RaiseLevel(string slotId)
    {
        // Collects the production so far first, because it would otherwise be calculated at the new level's rate.
        Player.CollectProduction(slotId);
        var building = Player.GetBuilding(slotId);
        building["build_lv"] = building.Int("build_lv") + 1;
        // Asks the player to rate the game, until he has answered.
        Reply["show_star"] = slotId == Player.CastleSlot && Player.ServerData.Int("rated") == 0
            && building.Int("build_lv") >= Tables["kelda_rule"].Int("rating_castle_lv");
        if (Player.BuildingRow(building.Text("build_id"), building.Int("build_lv")).Tree("reward") is not { } reward)
            return;
        Player.Gain(reward);
        Reply["cityUpReward"] = new JsonArray(
            [.. reward.Amounts().Select(gain => new JsonObject { ["itemId"] = gain.Id, ["diff"] = gain.Amount })]);
    }

    private JsonObject BuildingRecord(string slotId)
    {
        var record = Player.GetBuilding(slotId).DeepClone().AsObject();
        record["build_idu"] = slotId;
        return record;
    }
}
