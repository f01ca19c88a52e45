using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A running job, such as a construction or training, that items can speed up. Some items only fit certain jobs.
/// </summary>
internal sealed class TimedJob(JsonObject record, string endKey, params string[] itemEffects)
{
    private const string GeneralEffect = "spd_time";

    public static TimedJob Construction(Player player, string slotId) =>
        new Construction(player).QueueOf(slotId) is { } running
        ? new(running.Entry, "time", "spd_build") : throw AlreadyOver();

    public static TimedJob Research(Player player, string slotId) =>
        new(player.GetBuilding(slotId, Institute.BuildingType), "end_time", "spd_research");

    /// <summary>
    /// Returns the job that runs in a building, such as training or healing, but not the building's own construction.
    /// The target is the building's slot, "train" or "repair" for traps, or "forging".
    /// </summary>
    public static TimedJob ForTarget(Player player, string target)
    {
        if (target == "train")
            return new(new Wall(player).View.Tree("train_data") ?? throw AlreadyOver(), "end_time", "spd_trap");
        // Accepts items for repairing the wall too, because clients also offer them for repairing traps.
        if (target == "repair")
            return new(
                new Wall(player).View.Tree("repair_data") ?? throw AlreadyOver(), "end_time", "spd_trap",
                "spd_wall_restore");
        if (target == "forging")
            target = player.Buildings.FirstOrDefault(building => building.Value.Text("build_id") == Player.ForgeType)
                .Key
                ?? throw AlreadyOver();
        var building = player.GetBuilding(target);
        return building.Text("build_id") switch
        {
            Institute.BuildingType => Research(player, target),
            Hospital.BuildingType => new(building, "curetime", "spd_treat"),
            Wall.BuildingType => new(new Wall(player).View.GetOrAdd("wall_info"), "repair_time", "spd_wall_restore"),
            Player.ForgeType => new(building, "eq_f_t", "forging_time"),
            _ => new(building.Tree("train") ?? building.Tree("upgrade") ?? throw AlreadyOver(), "time", "spd_soldier"),
        };
    }

    /// <summary>
    /// Returns how many of the given items to use: no more than the job's remaining time needs. Refuses the request if
    /// the job is over.
    /// </summary>
    public int CountUseful(Player player, GameTables tables, string item, int count)
    {
        var left = record.Long(endKey) - player.Now;
        var seconds = SecondsOf(tables, item);
        return left > 0 && seconds > 0 ? (int)Math.Min(count, (left + seconds - 1) / seconds) : throw AlreadyOver();
    }

    /// <summary>
    /// Brings the job's end forward by the time that the items save, and returns the new end. The caller removes the
    /// items from the bag.
    /// </summary>
    public long Shorten(Player player, GameTables tables, string item, int count)
    {
        var seconds = SecondsOf(tables, item);
        var end = Math.Max(player.Now, record.Long(endKey) - seconds * count);
        record[endKey] = end;
        player.CountDeed(Deed.SpeedUp, seconds * count);
        player.CatchUp();
        return end;
    }

    private long SecondsOf(GameTables tables, string item) =>
        itemEffects.Append(GeneralEffect).Max(tables["item"].Tree(item + ".effect").Long);

    private static RefusalException AlreadyOver() => new("msg_use_failed");
}
