using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The city's wall with its durability and its traps, and the fire that can destroy it. When the wall has burned down,
/// the city has to move.
/// </summary>
internal sealed class Wall(Player player)
{
    public const string BuildingType = "B2", Slot = "2";

    private const int Burning = 2;
    private const int FireStarted = 1, CityMoved = 3;
    private const string MissedNews = "wall_news";

    public JsonObject View => player.Data.GetOrAdd("wall_data");

    /// <summary>The values of the wall's level, such as its maximum durability.</summary>
    public JsonObject Row => player.CurrentBuildingRow(Slot)?.Tree("effect") ?? [];

    public long Hp => View.Long("wall_info.hp");

    public List<(string Id, long Amount)> ReadyTraps =>
        [.. View["traps_list"].Members().Select(kind => (kind.Key, Amount: kind.Value.Long("sum")))
            .Where(kind => kind.Amount > 0)];

    /// <summary>The times at which <see cref="CatchUp"/> will have something to end.</summary>
    public IEnumerable<long> EndTimes =>
    [
        player.Data.Int("wall_data.wall_info.fire_type") == Burning
            ? player.Data.Long("wall_data.wall_info.fire_end_time")
            : 0,
        player.Data.Long("wall_data.train_data.end_time"),
        player.Data.Long("wall_data.repair_data.end_time"),
    ];

    public void Repair(long hp)
    {
        var wallInfo = View.GetOrAdd("wall_info");
        wallInfo["hp"] = Math.Min(Row.Long("wall_durability"), wallInfo.Long("hp") + hp);
    }

    public void SetOnFire()
    {
        var info = View.GetOrAdd("wall_info");
        (info["fire_type"], info["fire_time"]) = (Burning, player.Now);
        info["fire_end_time"] = player.Now + Row.Long("burning_time");
        ScheduleFall();
        new Offers(player).OpenAfterDefeat(Offers.Revenge);
    }

    public void PutOutFire()
    {
        var info = View.GetOrAdd("wall_info");
        if (info.Int("fire_type") != Burning)
            throw new RefusalException("msg_use_failed");
        (info["fire_type"], info["fire_time"]) = (0, 0);
    }

    public void CatchUp()
    {
        if (player.Buildings[Slot] == null)
            return;
        // Creates the list if it is missing, because clients only add finished traps to an existing one.
        View.GetOrAdd("traps_list");
        var info = View.GetOrAdd("wall_info");
        var maxHp = Row.Long("wall_durability");
        // Restores the full durability when an upgrade has changed it.
        var hasChanged = info.Long("max_hp") != maxHp;
        if (hasChanged)
            (info["hp"], info["max_hp"]) = (maxHp, maxHp);
        var countBefore = View.Count;
        FinishTraps();
        hasChanged |= View.Count < countBefore;
        if (info.Int("fire_type") == Burning)
            hasChanged |= UpdateFire(info);
        if (hasChanged)
            player.PushValue("wall_data");
    }

    public void FinishTraps()
    {
        if (View.Tree("train_data") is { } built && built.Long("end_time") <= player.Now)
        {
            foreach (var (id, count) in built["traps_list"].Amounts())
                View.Set($"traps_list.{id}.sum", View.Long($"traps_list.{id}.sum") + count);
            View.Remove("train_data");
        }
        if (View.Tree("repair_data") is { } repaired && repaired.Long("end_time") <= player.Now)
        {
            RepairTraps(repaired["traps_list"]);
            View.Remove("repair_data");
        }
    }

    public void RepairTraps(JsonNode? traps)
    {
        foreach (var (id, count) in traps.Amounts())
        {
            var repairedCount = Math.Min(count, View.Long($"traps_list.{id}.hurt"));
            View.Set($"traps_list.{id}.sum", View.Long($"traps_list.{id}.sum") + repairedCount);
            View.Set($"traps_list.{id}.hurt", View.Long($"traps_list.{id}.hurt") - repairedCount);
        }
    }

    /// <summary>Damages traps that are ready. Damaged traps still take up room on the wall.</summary>
    public void DamageTraps(IEnumerable<(string Id, long Amount)> losses)
    {
        var hasChanged = false;
        foreach (var (id, amount) in losses.ToList())
        {
            if (View.Tree("traps_list." + id) is not { } traps)
                continue;
            var damaged = Math.Clamp(amount, 0, traps.Long("sum"));
            traps["sum"] = traps.Long("sum") - damaged;
            traps["hurt"] = traps.Long("hurt") + damaged;
            hasChanged |= damaged > 0;
        }
        if (hasChanged)
            player.PushValue("wall_data.traps_list");
    }

    public void NotifyFire() => Notify(FireStarted);

    /// <summary>
    /// Reports what happened to the wall while the client was disconnected; a fire only if it is still burning.
    /// </summary>
    public void NotifyMissed()
    {
        var news = player.ServerData.Int(MissedNews);
        if (player.ServerData.Remove(MissedNews) && (news != FireStarted || View.Int("wall_info.fire_type") == Burning))
            Notify(news);
    }

    [Scheduled]
    private static void Fall(Transaction tx, string id)
    {
        var lord = tx.GetPlayer(long.Parse(id));
        var wall = new Wall(lord);
        if (wall.Hp > 0)
        {
            // The wall has been repaired since its fall was scheduled.
            wall.ScheduleFall();
            return;
        }
        wall.View["wall_info"]!["fire_type"] = 0;
        wall.Repair(wall.Row.Long("wall_durability"));
        lord.PushValue("wall_data");
        new StayAbroad(lord).ForceToMove();
        wall.Notify(CityMoved);
    }

    /// <summary>Notifies the client at once, or when it next connects.</summary>
    private void Notify(int news)
    {
        if (player.Tx.Services.Sockets.IsConnected(player.Id))
            player.Tx.Pushes.ToPlayer(player.Id, AckSysCityBrokenId, new JsonObject { ["msg"] = news });
        else // Keeps the news that the city has moved, even if there is a fire at the new place.
            player.ServerData[MissedNews] = Math.Max(news, player.ServerData.Int(MissedNews));
    }

    /// <summary>Schedules the fall of the wall, unless the fire ends earlier.</summary>
    private void ScheduleFall()
    {
        var (secondsLeft, hpPerSecond) = (View.Long("wall_info.fire_end_time") - player.Now, Row.Long("cut_back"));
        if (hpPerSecond > 0 && View.Int("wall_info.fire_type") == Burning && Hp <= secondsLeft * hpPerSecond)
            player.Tx.Scheduler.Schedule(nameof(Fall), player.Id, player.Now + (Hp + hpPerSecond - 1) / hpPerSecond);
    }

    /// <returns>Whether the fire has gone out.</returns>
    private bool UpdateFire(JsonObject info)
    {
        var from = info.Long("fire_time");
        var to = Math.Min(player.Now, info.Long("fire_end_time"));
        info["hp"] = Math.Max(0, info.Long("hp") - Math.Max(0, to - from) * Row.Long("cut_back"));
        info["fire_time"] = to;
        if (info.Long("fire_end_time") > player.Now)
            return false;
        info["fire_type"] = 0;
        return true;
    }
}
