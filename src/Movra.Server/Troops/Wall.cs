using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The city wall: its durability, its traps and a fire that eats it. A city whose wall has burned down has to move.
/// </summary>
internal sealed class Wall(Player player)
{
    public const string Type = "B2", Slot = "2";

    private const int Burning = 2;
    private const int OnFire = 1, CityMoved = 3;
    private const string Untold = "wall_news";

    public JsonObject View => player.Data.GetOrAdd("wall_data");

    /// <summary>What the wall's level gives.</summary>
    public JsonObject Row => player.Abilities(Slot)?.Tree("effect") ?? [];

    public long Hp => View.Long("wall_info.hp");

    public List<(string Id, long Amount)> ReadyTraps =>
        [.. View["traps_list"].Members().Select(kind => (kind.Key, Amount: kind.Value.Long("sum")))
            .Where(kind => kind.Amount > 0)];

    /// <summary>When <see cref="CatchUp"/> will have something to end.</summary>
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
        var info = View.GetOrAdd("wall_info");
        info["hp"] = Math.Min(Row.Long("wall_durability"), info.Long("hp") + hp);
    }

    public void SetOnFire()
    {
        var info = View.GetOrAdd("wall_info");
        (info["fire_type"], info["fire_time"]) = (Burning, player.Now);
        info["fire_end_time"] = player.Now + Row.Long("burning_time");
        AwaitFall();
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
        // Clients place finished traps only in a stock that is there.
        View.GetOrAdd("traps_list");
        var info = View.GetOrAdd("wall_info");
        var full = Row.Long("wall_durability");
        // A raised wall comes whole.
        var isNews = info.Long("max_hp") != full;
        if (isNews)
            (info["hp"], info["max_hp"]) = (full, full);
        var before = View.Count;
        FinishTraps();
        isNews |= View.Count < before;
        if (info.Int("fire_type") == Burning)
            isNews |= Burn(info);
        if (isNews)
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
            MendTraps(repaired["traps_list"]);
            View.Remove("repair_data");
        }
    }

    public void MendTraps(JsonNode? traps)
    {
        foreach (var (id, count) in traps.Amounts())
        {
            var mended = Math.Min(count, View.Long($"traps_list.{id}.hurt"));
            View.Set($"traps_list.{id}.sum", View.Long($"traps_list.{id}.sum") + mended);
            View.Set($"traps_list.{id}.hurt", View.Long($"traps_list.{id}.hurt") - mended);
        }
    }

    /// <summary>
    /// Ready traps are damaged; they keep their room on the wall until they are repaired or destroyed.
    /// </summary>
    public void DamageTraps(IEnumerable<(string Id, long Amount)> losses)
    {
        var isNews = false;
        foreach (var (id, amount) in losses.ToList())
        {
            if (View.Tree("traps_list." + id) is not { } traps)
                continue;
            var damaged = Math.Clamp(amount, 0, traps.Long("sum"));
            traps["sum"] = traps.Long("sum") - damaged;
            traps["hurt"] = traps.Long("hurt") + damaged;
            isNews |= damaged > 0;
        }
        if (isNews)
            player.PushValue("wall_data.traps_list");
    }

    public void TellOfFire() => Tell(OnFire);

    /// <summary>What befell the wall while his client was away; a fire only as long as it burns.</summary>
    public void TellLate()
    {
        var news = player.ServerData.Int(Untold);
        if (player.ServerData.Remove(Untold) && (news != OnFire || View.Int("wall_info.fire_type") == Burning))
            Tell(news);
    }

    [Scheduled]
    private static void Fall(Transaction tx, string id)
    {
        var lord = tx.PlayerOf(long.Parse(id));
        var wall = new Wall(lord);
        if (wall.Hp > 0)
        {
            // It has been repaired meanwhile.
            wall.AwaitFall();
            return;
        }
        wall.View["wall_info"]!["fire_type"] = 0;
        wall.Repair(wall.Row.Long("wall_durability"));
        lord.PushValue("wall_data");
        new StayAbroad(lord).Leave();
        wall.Tell(CityMoved);
    }

    /// <summary>Tells his client at once or, if it is away, when it connects.</summary>
    private void Tell(int news)
    {
        if (player.Tx.Services.Sockets.IsConnected(player.Id))
            player.Tx.Pushes.ToPlayer(player.Id, AckSysCityBrokenId, new JsonObject { ["msg"] = news });
        else // A fire at the new place doesn't hide that the city has moved.
            player.ServerData[Untold] = Math.Max(news, player.ServerData.Int(Untold));
    }

    /// <summary>Plans the fall, if the fire lasts until then.</summary>
    private void AwaitFall()
    {
        var (left, pace) = (View.Long("wall_info.fire_end_time") - player.Now, Row.Long("cut_back"));
        if (pace > 0 && View.Int("wall_info.fire_type") == Burning && Hp <= left * pace)
            player.Tx.Scheduler.Schedule(nameof(Fall), player.Id, player.Now + (Hp + pace - 1) / pace);
    }

    /// <returns>Whether the fire has gone out.</returns>
    private bool Burn(JsonObject info)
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
