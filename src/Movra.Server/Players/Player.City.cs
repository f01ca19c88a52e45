using System.Text.Json.Nodes;

namespace Movra.Server;

// The city's buildings by slot. A building under construction already has its new level in the data, so clients show
// one level less.
internal sealed partial class Player
{
    public const string CastleSlot = "1";
    public const string ForgeType = "B22";

    /// <summary>
    /// Followed by a slot, the path of an amount that corrects <see cref="CalculateProduction"/> for buffs that have
    /// changed since the building was last emptied.
    /// </summary>
    private const string AddedProduction = "added_production.";

    public JsonObject Buildings => Data.GetOrAdd("maincity.building_list");

    /// <summary>
    /// The number of seconds at the end of a construction or of research that the player can skip for free.
    /// </summary>
    public long FreeSpeedUpSeconds => VipEffect("free_time");

    public JsonObject GetBuilding(string slotId) =>
        slotId.Length > 0 && Buildings[slotId] is JsonObject building
            ? building
            : throw new RefusalException("msg_impossible_upgrade");

    /// <summary>
    /// Returns the building in a slot. Refuses the request if the slot is empty or the building has another type.
    /// </summary>
    public JsonObject GetBuilding(string slotId, params ReadOnlySpan<string> types) =>
        GetBuilding(slotId) is var building && types.Contains(building.Text("build_id"))
            ? building
            : throw new RefusalException("msg_impossible_upgrade");

    /// <summary>Returns the table row for a building's level; null if there is none.</summary>
    public JsonObject? BuildingRow(string type, long level) => _tables["building"].Tree($"{type}.{level}");

    /// <summary>Returns the table row for the finished level of the building in a slot.</summary>
    public JsonObject? CurrentBuildingRow(string slotId) =>
        BuildingRow(GetBuilding(slotId).Text("build_id"), FinishedLevel(slotId));

    public int FinishedLevel(string slotId) =>
        Buildings.Int(slotId + ".build_lv") - (IsUnderConstruction(slotId) ? 1 : 0);

    /// <summary>Returns the highest finished level of all buildings of a type; 0 if there are none.</summary>
    public int HighestLevel(string type) =>
        Buildings.Where(b => b.Value.Text("build_id") == type).Select(b => FinishedLevel(b.Key)).DefaultIfEmpty().Max();

    public bool IsUnderConstruction(string slotId) => ServerData.Long("building." + slotId) != 0;

    /// <summary>Returns the resource that a building has produced since it was last emptied, and its amount.</summary>
    public (string Resource, long Amount) ProductionOf(string slotId) =>
        (CurrentBuildingRow(slotId).Text("effect.p_target"), (long)CalculateProduction(slotId));

    /// <summary>Moves what a building has produced to the player's resources.</summary>
    public (string Resource, long Amount) CollectProduction(string slotId)
    {
        var produced = ProductionOf(slotId);
        if (produced.Amount > 0)
        {
            ChangeGoods(produced.Resource, produced.Amount);
            GetBuilding(slotId)["start_time"] = _now;
            ServerData.Drop(AddedProduction + slotId);
            CountDeed(Deed.Collect, produced.Amount, produced.Resource);
        }
        return produced;
    }

    /// <summary>Recalculates the player's power and permanent buffs.</summary>
    public void Recalculate()
    {
        RecalculatePower();
        RecalculateBuffs();
    }

    public void RecalculatePower()
    {
        var power = Buildings.Sum(b => BuildingRow(b.Value.Text("build_id"), FinishedLevel(b.Key)).Long("strength"));
        power += Soldiers.Sum(s =>
            (s.Value.Long("sum") - s.Value.Long("hurt")) * _tables["soldier"].Long(s.Key + ".strength"));
        var institute = new Institute(this);
        power += Data.At("techView.tech").Members()
            .Sum(tech => institute.RowsOf(tech.Key).Long($"{institute.FinishedLevel(tech.Key)}.strength"));
        Data.Set("lord.sword", power + ServerData.Long("power") + Feature.All.Sum(feature => feature.Power(this)));
        _changedSections.Add("lord_sword");
    }

    /// <summary>Changes buffs. What the buildings have produced so far stays the same.</summary>
    private void ChangeBuffs(Action change)
    {
        // NPCs never collect what their buildings produce.
        var produced = (IsNpc ? [] : Buildings).Select(b => (Slot: b.Key, Amount: CalculateProduction(b.Key)))
            .Where(static b => b.Amount != 0).ToList();
        change();
        foreach (var (slotId, amount) in produced)
            if (amount - CalculateProduction(slotId) is not 0 and var difference)
                ServerData.Set(AddedProduction + slotId, ServerData.Double(AddedProduction + slotId) + difference);
    }

    private double CalculateProduction(string slotId)
    {
        var effect = CurrentBuildingRow(slotId).Tree("effect");
        if (effect.Text("p_target") is not { Length: > 0 } resource)
            return 0;
        var start = GetBuilding(slotId).Long("start_time");
        string[] buffs = ["10_RES_yield", $"10_{resource}_yield"];
        var addedByTimedBuffs = buffs.SelectMany(buff => Data["time_buff"].At(buff) as JsonArray ?? [])
            .Sum(entry => entry.Double("add")
                * (AmountWithoutBuffs(Math.Min(_now, entry.Long("endTime")))
                    - AmountWithoutBuffs(entry.Long("startTime"))));
        return AmountWithoutBuffs(_now) * (1 + buffs.Sum(buff => Data["update_buff"].Double(buff))) + addedByTimedBuffs
            + ServerData.Double(AddedProduction + slotId);

        double AmountWithoutBuffs(long time) =>
            Math.Min(effect.Double("p_speed") * Math.Max(0, time - start), effect.Double("h_limit"));
    }
}
