using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The city's buildings by slot. While one is built or raised it already has its new level here; the client shows one
/// less.
/// </summary>
internal sealed partial class Player
{
    public const string CastleSlot = "1";
    public const string ForgeType = "B22";

    public JsonObject Buildings => Data.GetOrAdd("maincity.building_list");

    /// <summary>Seconds at the end of a construction or study that cost nothing.</summary>
    public long FreeTime => VipEffect("free_time");

    public JsonObject Building(string idu) =>
        idu.Length > 0 && Buildings[idu] is JsonObject building
            ? building
            : throw new RefusalException("msg_impossible_upgrade");

    /// <summary>The building in a slot, which has to be of one type.</summary>
    public JsonObject Building(string idu, params ReadOnlySpan<string> types) =>
        Building(idu) is var building && types.Contains(building.Text("build_id"))
            ? building
            : throw new RefusalException("msg_impossible_upgrade");

    /// <summary>The row of a building's level; null where there is none.</summary>
    public JsonObject? BuildingRow(string type, long level) => _tables["building"].Tree($"{type}.{level}");

    /// <summary>The row that says what the building in a slot can do now.</summary>
    public JsonObject? Abilities(string idu) => BuildingRow(Building(idu).Text("build_id"), FinishedLevel(idu));

    public int FinishedLevel(string idu) => Buildings.Int(idu + ".build_lv") - (InConstruction(idu) ? 1 : 0);

    /// <summary>The highest finished level among the buildings of a type; 0 without one.</summary>
    public int BestLevel(string type) =>
        Buildings.Where(b => b.Value.Text("build_id") == type).Select(b => FinishedLevel(b.Key)).DefaultIfEmpty().Max();

    public bool InConstruction(string idu) => ServerData.Long("building." + idu) != 0;

    /// <summary>What a slot has produced since it was last emptied: the resource and its amount.</summary>
    public (string Resource, long Amount) Produced(string idu)
    {
        var effect = Abilities(idu).Tree("effect");
        var resource = effect.Text("p_target");
        var seconds = Math.Max(0, _now - Building(idu).Long("start_time"));
        var bonus = 1 + Buff($"10_{resource}_yield") + Buff("10_RES_yield");
        return (resource, (long)(Math.Min(effect.Double("p_speed") * seconds, effect.Double("h_limit")) * bonus));
    }

    /// <summary>Moves a slot's production to the player's resources.</summary>
    public (string Resource, long Amount) Collect(string idu)
    {
        var produced = Produced(idu);
        if (produced.Amount > 0)
        {
            Change(produced.Resource, produced.Amount);
            Building(idu)["start_time"] = _now;
            CountDeed(Deed.Collect, produced.Amount, produced.Resource);
        }
        return produced;
    }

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
        _touched.Add("lord_sword");
    }
}
