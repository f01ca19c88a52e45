using System.Text.Json.Nodes;
using No = Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>The souls of the fallen, and the holy water that gathers by the minute while any wait.</summary>
internal sealed partial class Player
{
    private const string ChurchType = "B38";
    private const int Minute = 60;

    public JsonObject Church => Data.Need("churchView");

    private JsonObject ChurchRow => Level(ChurchType, BestLevel(ChurchType)).Tree("effect") ?? [];

    private long WaitingSouls => Church["soul_list"].Amounts().Sum(kind => kind.Amount);

    /// <summary>Water from items may rise above what the church gathers. The answer is what there is now.</summary>
    public long ChangeWater(long diff)
    {
        var water = Church.Number("water") + diff;
        Church["water"] = water >= 0 ? water : throw new Refusal("church_lack_HolyWater");
        return water;
    }

    public void Revive(string id, long count)
    {
        ReleaseSouls(id, count);
        ChangeWater(-count * SoldierRow(id).Number("cost_water"));
        ChangeSoldiers(id, count);
        Touch("soldier_list");
    }

    public void ReleaseSouls(string id, long count)
    {
        var souls = Church.Need("soul_list");
        var left = souls.Number(id) - count;
        if (count < 1 || left < 0)
            throw new Refusal("msg_impossible_upgrade");
        if (left > 0)
            souls[id] = left;
        else
            souls.Remove(id);
    }

    /// <summary>Souls for which the church has no room are lost.</summary>
    private void KeepSouls(IEnumerable<(string Id, long Amount)> dead)
    {
        var before = WaitingSouls;
        foreach (var (id, amount) in dead)
            if (Math.Min(amount, ChurchRow.Number("soldier_soul_limit") - WaitingSouls) is > 0 and var kept)
                Church.Set("soul_list." + id, Church.Number("soul_list." + id) + kept);
        if (WaitingSouls == before)
            return;
        if (before == 0)
            Church["pro_time"] = _now;
        var souls = Church["soul_list"].Amounts().Select(kind => new JsonObject { ["id"] = kind.Id, ["num"] = kind.Amount });
        Turn.Pushes.ToPlayer(Id, No.AckChurchSoulList, new JsonObject { ["soldier"] = new JsonArray([.. souls]) });
    }

    private void GatherWater()
    {
        if (Data["churchView"] == null || WaitingSouls == 0)
            return;
        var minutes = Math.Max(0, _now - Church.Number("pro_time")) / Minute;
        ChangeWater(Math.Max(0,
            Math.Min(minutes * ChurchRow.Number("gather_spd"), ChurchRow.Number("water_limit") - Church.Number("water"))));
        Church["pro_time"] = Church.Number("pro_time") + minutes * Minute;
    }
}
