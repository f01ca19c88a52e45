using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Keeps the souls of dead soldiers, and gathers holy water every minute while there are any souls.</summary>
internal sealed class Church(Player player)
{
    private const string Type = "B38";
    private const int Minute = 60;

    public JsonObject View => player.Data.GetOrAdd("churchView");

    private JsonObject Row => player.BuildingRow(Type, player.HighestLevel(Type)).Tree("effect") ?? [];

    private long WaitingSouls => View["soul_list"].Amounts().Sum(kind => kind.Amount);

    /// <summary>
    /// Adds or takes holy water, and returns the new amount. Items can raise it above the limit up to which the church
    /// gathers water.
    /// </summary>
    public long ChangeWater(long diff)
    {
        var water = View.Long("water") + diff;
        View["water"] = water >= 0 ? water : throw new RefusalException("church_lack_HolyWater");
        return water;
    }

    public void Revive(string id, long count)
    {
        ReleaseSouls(id, count);
        ChangeWater(-count * player.SoldierRow(id).Long("cost_water"));
        player.ChangeSoldiers(id, count);
        player.MarkChanged("soldier_list");
    }

    public void ReleaseSouls(string id, long count)
    {
        var souls = View.GetOrAdd("soul_list");
        var left = souls.Long(id) - count;
        if (count < 1 || left < 0)
            throw new RefusalException("msg_impossible_upgrade");
        if (left > 0)
            souls[id] = left;
        else
            souls.Remove(id);
    }

    /// <summary>Keeps the souls of dead soldiers. Souls that exceed the church's capacity are lost.</summary>
    public void KeepSouls(IEnumerable<(string Id, long Amount)> dead)
    {
        var before = WaitingSouls;
        foreach (var (id, amount) in dead)
            if (Math.Min(amount, Row.Long("soldier_soul_limit") - WaitingSouls) is > 0 and var kept)
                View.Set("soul_list." + id, View.Long("soul_list." + id) + kept);
        if (WaitingSouls == before)
            return;
        if (before == 0)
            View["pro_time"] = player.Now;
        var souls = View["soul_list"].Amounts()
            .Select(kind => new JsonObject { ["id"] = kind.Id, ["num"] = kind.Amount });
        player.Tx.Pushes.ToPlayer(
            player.Id, AckChurchSoulList, new JsonObject { ["soldier"] = new JsonArray([.. souls]) });
    }

    public void GatherWater()
    {
        if (player.Data["churchView"] == null || WaitingSouls == 0)
            return;
        var minutes = Math.Max(0, player.Now - View.Long("pro_time")) / Minute;
        var freeCapacity = Row.Long("water_limit") - View.Long("water");
        ChangeWater(Math.Max(0, Math.Min(minutes * Row.Long("gather_spd"), freeCapacity)));
        View["pro_time"] = View.Long("pro_time") + minutes * Minute;
    }
}
