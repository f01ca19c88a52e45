using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Keeps the souls of dead soldiers, and gathers holy water every minute while there are any souls.</summary>
internal sealed class Church(Player player)
{
    private const string BuildingType = "B38";
    private const int Minute = 60;

    public JsonObject View => player.Data.GetOrAdd("churchView");

    private JsonObject LevelEffects =>
        player.BuildingRow(BuildingType, player.HighestLevel(BuildingType)).Tree("effect") ?? [];

    private long SoulCount => View["soul_list"].Amounts().Sum(kind => kind.Amount);

    /// <summary>
    /// Adds or takes holy water, and returns the new amount. Added water can exceed the limit up to which the church
    /// gathers water by itself.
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
        var before = SoulCount;
        foreach (var (id, amount) in dead)
            if (Math.Min(amount, LevelEffects.Long("soldier_soul_limit") - SoulCount) is > 0 and var kept)
                View.Set("soul_list." + id, View.Long("soul_list." + id) + kept);
        if (SoulCount == before)
            return;
        if (before == 0)
            View["pro_time"] = player.Now;
        player.PushValue("churchView");
    }

    public void GatherWater()
    {
        if (player.Data["churchView"] == null || SoulCount == 0)
            return;
        var minutes = Math.Max(0, player.Now - View.Long("pro_time")) / Minute;
        var freeCapacity = LevelEffects.Long("water_limit") - View.Long("water");
        ChangeWater(Math.Max(0, Math.Min(minutes * LevelEffects.Long("gather_spd"), freeCapacity)));
        View["pro_time"] = View.Long("pro_time") + minutes * Minute;
    }
}
