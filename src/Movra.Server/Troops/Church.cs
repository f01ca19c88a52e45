using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>The souls of the fallen, and the holy water that gathers by the minute while any wait.</summary>
internal sealed class Church(Player player)
{
    private const string Type = "B38";
    private const int Minute = 60;

    public JsonObject View => player.Data.Need("churchView");

    private JsonObject Row => player.Level(Type, player.BestLevel(Type)).Tree("effect") ?? [];

    private long WaitingSouls => View["soul_list"].Amounts().Sum(kind => kind.Amount);

    /// <summary>Water from items may rise above what the church gathers. The answer is what there is now.</summary>
    public long ChangeWater(long diff)
    {
        var water = View.Number("water") + diff;
        View["water"] = water >= 0 ? water : throw new Refusal("church_lack_HolyWater");
        return water;
    }

    public void Revive(string id, long count)
    {
        ReleaseSouls(id, count);
        ChangeWater(-count * player.SoldierRow(id).Number("cost_water"));
        player.ChangeSoldiers(id, count);
        player.Touch("soldier_list");
    }

    public void ReleaseSouls(string id, long count)
    {
        var souls = View.Need("soul_list");
        var left = souls.Number(id) - count;
        if (count < 1 || left < 0)
            throw new Refusal("msg_impossible_upgrade");
        if (left > 0)
            souls[id] = left;
        else
            souls.Remove(id);
    }

    /// <summary>Souls for which the church has no room are lost.</summary>
    public void KeepSouls(IEnumerable<(string Id, long Amount)> dead)
    {
        var before = WaitingSouls;
        foreach (var (id, amount) in dead)
            if (Math.Min(amount, Row.Number("soldier_soul_limit") - WaitingSouls) is > 0 and var kept)
                View.Set("soul_list." + id, View.Number("soul_list." + id) + kept);
        if (WaitingSouls == before)
            return;
        if (before == 0)
            View["pro_time"] = player.Now;
        var souls = View["soul_list"].Amounts()
            .Select(kind => new JsonObject { ["id"] = kind.Id, ["num"] = kind.Amount });
        player.Turn.Pushes.ToPlayer(
            player.Id, AckChurchSoulList, new JsonObject { ["soldier"] = new JsonArray([.. souls]) });
    }

    public void GatherWater()
    {
        if (player.Data["churchView"] == null || WaitingSouls == 0)
            return;
        var minutes = Math.Max(0, player.Now - View.Number("pro_time")) / Minute;
        var room = Row.Number("water_limit") - View.Number("water");
        ChangeWater(Math.Max(0, Math.Min(minutes * Row.Number("gather_spd"), room)));
        View["pro_time"] = View.Number("pro_time") + minutes * Minute;
    }
}
