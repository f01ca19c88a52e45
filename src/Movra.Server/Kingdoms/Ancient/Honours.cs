using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The honour tasks, big events and rankings in one period of the ancient realm. In their tables, the column "counts"
/// names the deed to count, or is "honor" for honour points.
/// </summary>
internal sealed class Honours(Transaction tx, Period period)
{
    public const string Honour = "honor";

    private const int Claimed = 1, Running = 2, Missed = 3, NotStarted = 4, Finished = 5;
    private const int ByRank = 6, ByLevel = 8, ClaimableAfterEnd = 2;

    // The honour tasks and rankings stop counting this long before the realm closes. The rewards of some tasks can only
    // be claimed after that.
    private const long ClaimTime = 12 * Calendar.SecondsPerHour;

    /// <summary>The time in which deeds count for the honour tasks and rankings.</summary>
    public Period Period => period with { End = period.End - ClaimTime };

    private GameTables Tables => tx.Tables;

    public Leaderboard Board(string deed) =>
        new(tx, "ancient_" + deed, Period, Tables["ancient_rivals"].Long(deed));

    public Leaderboard EventBoard(string id)
    {
        var row = Tables["ancient_task"][id] ?? throw RefusalException.Impossible();
        var start = period.Start + row.Long("open_time");
        return new Leaderboard(tx, "ancient_event_" + id,
            period with { Start = start, End = start + row.Long("duration") },
            Tables["ancient_rivals"].Long(row.Text("counts")) * row.Long("duration") / (period.End - period.Start));
    }

    /// <summary>
    /// Called when a lord enters the realm. Schedules the awards of all big events that haven't ended. Also sends the
    /// lord's client their progress, because what his alliance and kingdom have achieved counts for him from now on.
    /// </summary>
    public void OnEntered(Player lord)
    {
        foreach (var (id, _) in Tables["ancient_task"])
            if (EventBoard(id).Period.End is var end && end > tx.Now)
                tx.Scheduler.Schedule(nameof(AwardEvent), $"{period.Number}:{id}", end);
        PushEvents(lord);
    }

    /// <summary>
    /// Counts a deed for the rankings and the current big events, and adds the honour points that it is worth.
    /// </summary>
    /// <param name="level">The level of the monster or lair; meaningless for other deeds.</param>
    public void AddPoints(Player lord, string deed, long amount, int level)
    {
        if (!Tables["ancient_rivals"].ContainsKey(deed))
            return;
        Board(deed).Add(lord.Id, amount, deed == Honour ? nameof(AwardHonour) : null);
        foreach (var (id, _) in Tables["ancient_task"].Where(row => row.Value.Text("counts") == deed))
        {
            if (EventBoard(id) is var board && !board.Period.Contains(tx.Now))
                continue;
            board.Add(lord.Id, amount);
            lord.StateIn(period).Set("level." + id, Math.Max(level, lord.StateIn(period).Int("level." + id)));
        }
        var scores = Tables["ancient_honor_score"][deed switch { Deed.Hunt => "1", Deed.LairDefeated => "2",
            Deed.Wonder => "3", _ => "" }];
        if (scores.Members().LastOrDefault(score => score.Value.Int("lv") <= level).Value is { } scoreRow)
            AddPoints(lord, Honour, amount * scoreRow.Long("personal_score"), 0);
    }

    public JsonObject View(Player lord)
    {
        var board = Board(Honour);
        var cache = new Dictionary<(string, int), long>();
        return new JsonObject
        {
            ["start_time"] = Period.Start, ["end_time"] = Period.End,
            ["person_honor"] = board.ValueOf(lord, Leaderboard.ByLord),
            ["group_honor"] = board.ValueOf(lord, Leaderboard.ByAlliance),
            ["king_honor"] = board.ValueOf(lord, Leaderboard.ByKingdom),
            ["task_list"] = Tables["ancient_honor_task"].Where(static task => task.Value.Text("counts") != "")
                .ToJsonObject(static task => task.Key, task => new JsonObject
                {
                    ["fn"] = lord.StateIn(period).Int("tasks." + task.Key),
                    ["num"] = Progress(task.Value.Text("counts"), task.Value.Int("task_type")),
                }),
        };

        long Progress(string deed, int grouping) =>
            cache.TryGetValue((deed, grouping), out var value)
                ? value
                : cache[(deed, grouping)] = Board(deed).ValueOf(lord, grouping);
    }

    public void ClaimTask(Player lord, string id)
    {
        lord.StateIn(period).MarkTaken("tasks." + id, IsDone(View(lord), id));
        lord.Gain(Tables["ancient_honor_task"].At(id + ".reward"));
    }

    public JsonObject EventsView(Player lord) =>
        Tables["ancient_task"].ToJsonObject(static row => row.Key, row => EventView(lord, row.Key));

    public void ClaimEvent(Player lord, string id)
    {
        lord.StateIn(period).MarkTaken("events." + id, EventView(lord, id).Int("fn") == Finished);
        lord.Gain(Tables["ancient_task"].At(id + ".reward"));
    }

    public IEnumerable<JsonNode?> Unclaimed(Player lord)
    {
        if (!HasTakenPart(lord))
            return [];
        var view = View(lord);
        return Tables["ancient_honor_task"]
            .Where(task => IsDone(view, task.Key) && view.Int($"task_list.{task.Key}.fn") != Claimed)
            .Concat(Tables["ancient_task"].Where(row => EventView(lord, row.Key).Int("fn") == Finished))
            .Select(static row => row.Value!["reward"]);
    }

    public int GroupingOf(string id) =>
        Tables["ancient_task"].Int(id + ".rank_type") is Leaderboard.ByAlliance or Leaderboard.ByKingdom
            ? Tables["ancient_task"].Int(id + ".rank_type")
            : Leaderboard.ByLord;

    [Scheduled]
    private static void AwardHonour(Transaction tx, string number)
    {
        foreach (var (grouping, tiers) in tx.Tables["ancient_honor_rank"])
            ForPeriod(tx, number).Board(Honour).Award(int.Parse(grouping), tiers, "word_" + AncientRealm.Event);
    }

    [Scheduled]
    private static void AwardEvent(Transaction tx, string key)
    {
        var honours = ForPeriod(tx, key.Split(':')[0]);
        var id = key.Split(':')[1];
        honours.EventBoard(id).Award(honours.GroupingOf(id), tx.Tables["ancient_task_rank"][id],
            tx.Tables["ancient_task"].Text(id + ".key"));
        foreach (var lord in tx.Services.Sockets.Recipients.Select(tx.GetPlayer).Where(honours.HasTakenPart))
            honours.PushEvents(lord);
    }

    private bool IsDone(JsonObject view, string id) => Tables["ancient_honor_task"][id] is var row
        && view.Tree("task_list." + id) is { } task && task.Long("num") >= row.Long("target_num")
        && view.Long("person_honor") >= row.Long("honor")
        && (row.Int("status") != ClaimableAfterEnd || tx.Now >= Period.End);

    private static Honours ForPeriod(Transaction tx, string number) =>
        new(tx, tx.Calendar.Find(AncientRealm.Event, long.Parse(number))!.Value);

    private void PushEvents(Player lord) => lord.PushProperty("ancientView.eventsView", EventsView(lord));

    /// <summary>
    /// Whether the lord has entered the realm in this period. If not, the achievements of his alliance and kingdom
    /// don't count for him.
    /// </summary>
    private bool HasTakenPart(Player lord) => lord.StateIn(period).ContainsKey("ghost");

    private JsonObject EventView(Player lord, string id)
    {
        var board = EventBoard(id);
        var row = Tables["ancient_task"][id];
        var own = lord.StateIn(period);
        var standing = HasTakenPart(lord) ? board.StandingOf(lord, GroupingOf(id)) : null;
        var level = own.Int("level." + id);
        var target = row.Long("target_num");
        var num = row.Int("type") == ByRank ? standing?.Rank ?? target + 1 : standing?.Value ?? 0;
        var isReached = row.Int("type") switch
        {
            ByRank => num <= target,
            ByLevel => level >= target,
            _ => num >= target,
        };
        return new JsonObject
        {
            ["fn"] = tx.Now < board.Period.Start
                ? NotStarted
                : tx.Now < board.Period.End ? Running : own.Int("events." + id) == Claimed ? Claimed
                    : isReached ? Finished : Missed,
            ["num"] = num, ["lv"] = level, ["last_time"] = Math.Max(0, board.Period.End - tx.Now),
        };
    }
}
