using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Something of the player's that runs to an end, which items can bring nearer: those of its kind and general ones.
/// </summary>
internal sealed class SpeedUp(JsonObject holder, string key, params string[] kinds)
{
    private const string General = "spd_time";

    public static SpeedUp Construction(Player player, string idu) =>
        new Construction(player).QueueOf(idu) is { } running ? new(running.Entry, "time", "spd_build") : throw Over();

    public static SpeedUp Study(Player player, string idu) =>
        new(player.Building(idu, Institute.Type), "end_time", "spd_research");

    /// <summary>
    /// The work of the building in a slot, which goes on while it is raised; "train" and "repair" for the traps, or
    /// "forging".
    /// </summary>
    public static SpeedUp In(Player player, string target)
    {
        if (target == "train")
            return new(new Wall(player).View.Tree("train_data") ?? throw Over(), "end_time", "spd_trap");
        // Clients offer the wall's items for the repair of its traps.
        if (target == "repair")
            return new(
                new Wall(player).View.Tree("repair_data") ?? throw Over(), "end_time", "spd_trap", "spd_wall_restore");
        if (target == "forging")
            target = player.Buildings.FirstOrDefault(building => building.Value.Text("build_id") == Player.ForgeType)
                .Key
                ?? throw Over();
        var building = player.Building(target);
        return building.Text("build_id") switch
        {
            Institute.Type => Study(player, target),
            Hospital.Type => new(building, "curetime", "spd_treat"),
            Wall.Type => new(new Wall(player).View.GetOrAdd("wall_info"), "repair_time", "spd_wall_restore"),
            Player.ForgeType => new(building, "eq_f_t", "forging_time"),
            _ => new(building.Tree("train") ?? building.Tree("upgrade") ?? throw Over(), "time", "spd_soldier"),
        };
    }

    /// <summary>How many of so many items still save time: an order may come late.</summary>
    public int Useful(Player player, GameTables tables, string item, int count)
    {
        var left = holder.Long(key) - player.Now;
        var seconds = SecondsOf(tables, item);
        return left > 0 && seconds > 0 ? (int)Math.Min(count, (left + seconds - 1) / seconds) : throw Over();
    }

    /// <summary>The new end after so many of the item.</summary>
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

    private static RefusalException Over() => new("msg_use_failed");
}
