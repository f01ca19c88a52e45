using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Something of the player's that takes time and that items can shorten: items for its kind, and general ones.
/// </summary>
internal sealed class SpeedUp(JsonObject holder, string key, params string[] kinds)
{
    private const string General = "spd_time";

    public static SpeedUp Construction(Player player, string idu) =>
        new Construction(player).QueueOf(idu) is { } running
        ? new(running.Entry, "time", "spd_build") : throw AlreadyOver();

    public static SpeedUp Research(Player player, string idu) =>
        new(player.Building(idu, Institute.Type), "end_time", "spd_research");

    /// <summary>
    /// Returns the work of the building in a slot, as opposed to the building's own construction. The target can also
    /// be "train" or "repair" for traps, or "forging".
    /// </summary>
    public static SpeedUp ForTarget(Player player, string target)
    {
        if (target == "train")
            return new(new Wall(player).View.Tree("train_data") ?? throw AlreadyOver(), "end_time", "spd_trap");
        // Clients also offer the items for repairing the wall when traps are repaired.
        if (target == "repair")
            return new(
                new Wall(player).View.Tree("repair_data") ?? throw AlreadyOver(), "end_time", "spd_trap",
                "spd_wall_restore");
        if (target == "forging")
            target = player.Buildings.FirstOrDefault(building => building.Value.Text("build_id") == Player.ForgeType)
                .Key
                ?? throw AlreadyOver();
        var building = player.Building(target);
        return building.Text("build_id") switch
        {
            Institute.Type => Research(player, target),
            Hospital.Type => new(building, "curetime", "spd_treat"),
            Wall.Type => new(new Wall(player).View.GetOrAdd("wall_info"), "repair_time", "spd_wall_restore"),
            Player.ForgeType => new(building, "eq_f_t", "forging_time"),
            _ => new(building.Tree("train") ?? building.Tree("upgrade") ?? throw AlreadyOver(), "time", "spd_soldier"),
        };
    }

    /// <summary>
    /// Returns how many of the given number of items still save time, because a request may arrive late.
    /// </summary>
    public int CountUseful(Player player, GameTables tables, string item, int count)
    {
        var left = holder.Long(key) - player.Now;
        var seconds = SecondsOf(tables, item);
        return left > 0 && seconds > 0 ? (int)Math.Min(count, (left + seconds - 1) / seconds) : throw AlreadyOver();
    }

    /// <summary>Uses a number of items and returns the new end.</summary>
    public long Apply(Player player, GameTables tables, string item, int count)
    {
        var seconds = SecondsOf(tables, item);
        var end = Math.Max(player.Now, holder.Long(key) - seconds * count);
        holder[key] = end;
        player.CountDeed(Deed.SpeedUp, seconds * count);
        player.CatchUp();
        return end;
    }

    private long SecondsOf(GameTables tables, string item) =>
        kinds.Append(General).Max(tables["item"].Tree(item + ".effect").Long);

    private static RefusalException AlreadyOver() => new("msg_use_failed");
}
