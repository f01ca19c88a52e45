using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// An event in which a boss stands in each kingdom for a day. Lords hunt it like any monster and are ranked by damage.
/// </summary>
internal static class Invasion
{
    public const string Event = "WORLD_BOSS";

    /// <summary>The key in a cell's data that marks the boss.</summary>
    public const string BossMark = "invader";

    private const int Awake = 1, Asleep = 2, Slain = 3, Escaped = 4;

    /// <summary>
    /// Returns the state of the boss in a lord's home kingdom. The first call during the event puts the boss near the
    /// lord's home.
    /// </summary>
    public static JsonObject View(Player lord)
    {
        var tx = lord.Tx;
        var latest = lord.Tx.Calendar.Latest(Event);
        var state = latest is { } latestPeriod ? StateOf(tx, latestPeriod, lord.Home.Kingdom) : [];
        if (latest is not { } period || !period.Contains(tx.Now))
            return latest?.End + Calendar.SecondsPerHour is { } shownUntil && shownUntil > tx.Now
                && !state.ContainsKey("slayer")
                ? CreateReply(Escaped, shownUntil)
                : CreateReply(Asleep, tx.Calendar.Next(Event)!.Value.Start);
        if (state.ContainsKey("slayer"))
            return CreateReply(Slain, period.End);
        if (!state.ContainsKey("place") && tx.Cells.NearestFreePlace(lord.Home) is { } free)
        {
            var row = tx.Tables["kelda_monster"][Rules(tx).Text("monster")];
            tx.Cells.PutForToday(new Cell(
                free, CellKind.Monster,
                new JsonObject { ["type"] = row.Int("type"), ["lv"] = row.Int("monster_lv"), [BossMark] = 1 }));
            state["place"] = $"{free}";
        }
        var reply = CreateReply(Awake, period.End);
        reply["boss_hp"] = 100;
        if (!state.ContainsKey("place"))
            return reply;
        var boss = tx.Cells.At(Place.Parse(state.Text("place")));
        if ((long?)boss.Data["life"] is { } life)
            reply["boss_hp"] = Math.Ceiling(1000.0 * life / HuntMarch.RowOf(tx.Tables, boss).Long("life")) / 10;
        if (boss.Place.Kingdom == lord.Place.Kingdom)
            (reply["x"], reply["y"]) = (boss.Place.X, boss.Place.Y);
        return reply;

        JsonObject CreateReply(int phase, long end) => new() { ["fn"] = phase, ["last_time"] = end - tx.Now };
    }

    public static Leaderboard Board(Transaction tx, Period period) =>
        new(tx, Event, period, Rules(tx).Long("rivals_best"));

    public static void RecordHit(Player lord, Place place, long damage, bool isLastBlow)
    {
        if (lord.Tx.Calendar.Running(Event) is not { } period)
            return;
        Board(lord.Tx, period).Add(lord.Id, damage, nameof(AwardInvasion));
        if (!isLastBlow)
            return;
        StateOf(lord.Tx, period, place.Kingdom)["slayer"] = lord.Id;
        lord.Award("letter_last_blow", lord.Tables["kelda_monster_rank"].At("kill.1.reward"));
    }

    [Scheduled]
    private static void AwardInvasion(Transaction tx, string periodNumber) =>
        Board(tx, tx.Calendar.Find(Event, long.Parse(periodNumber))!.Value)
            .AwardLordsAndAlliances(tx.Tables["kelda_monster_rank"]);

    private static JsonNode? Rules(Transaction tx) => tx.Tables["invasions"]["boss"];

    private static JsonObject StateOf(Transaction tx, Period period, int kingdom)
    {
        var kingdoms = tx.WorldData("invasion");
        if (kingdoms[$"{kingdom}"].Long("run") != period.Number)
            kingdoms[$"{kingdom}"] = new JsonObject { ["run"] = period.Number };
        return kingdoms.GetOrAdd($"{kingdom}");
    }
}
