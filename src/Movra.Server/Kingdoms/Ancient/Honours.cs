using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The honour tasks, big events and rankings of one run of the ancient realm. A row "counts" a deed, or honour.
/// </summary>
internal sealed class Honours(Turn turn, Period run)
{
    public const string Honour = "honor";

    private const int Taken = 1, Running = 2, Missed = 3, Closed = 4, Finished = 5;
    private const int ByRank = 6, ByLevel = 8, AfterThePeriod = 2;

    // The time that is left for taking what is only paid after the end.
    private const long Grace = 12 * Calendar.Hour;

    public Period Period => run with { End = run.End - Grace };

    private GameTables Tables => turn.Tables;

    public Contest Board(string counts) =>
        new(turn, "ancient_" + counts, Period, Tables["ancient_rivals"].Number(counts));

    public Contest EventBoard(string id)
    {
        var row = Tables["ancient_task"][id] ?? throw Refusal.Impossible();
        var start = run.Start + row.Number("open_time");
        return new Contest(turn, "ancient_event_" + id,
            run with { Start = start, End = start + row.Number("duration") },
            Tables["ancient_rivals"].Number(row.Text("counts")) * row.Number("duration") / (run.End - run.Start));
    }

    /// <summary>
    /// What his alliance or kingdom has reached is his from now on. The other big events are told and paid at their
    /// end.
    /// </summary>
    public void Join(Player lord)
    {
        foreach (var (id, _) in Tables["ancient_task"])
            if (EventBoard(id).Run.End is var end && end > turn.Now)
                turn.Agenda.Set(nameof(AwardEvent), $"{run.Number}:{id}", end);
        TellEvents(lord);
    }

    /// <param name="level">Of the monster or lair.</param>
    public void Count(Player lord, string deed, long amount, int level)
    {
        if (!Tables["ancient_rivals"].ContainsKey(deed))
            return;
        Board(deed).Add(lord.Id, amount, deed == Honour ? nameof(AwardHonour) : null);
        foreach (var (id, _) in Tables["ancient_task"].Where(row => row.Value.Text("counts") == deed))
        {
            if (EventBoard(id) is var board && !board.Run.Holds(turn.Now))
                continue;
            board.Add(lord.Id, amount);
            lord.StateIn(run).Set("level." + id, Math.Max(level, lord.StateIn(run).Int("level." + id)));
        }
        var scores = Tables["ancient_honor_score"][deed switch { Deed.Hunt => "1", Deed.Lair => "2",
            Deed.Wonder => "3", _ => "" }];
        if (scores.Members().LastOrDefault(score => score.Value.Int("lv") <= level).Value is { } won)
            Count(lord, Honour, amount * won.Number("personal_score"), 0);
    }

    public JsonObject View(Player lord)
    {
        var honour = Board(Honour);
        var known = new Dictionary<(string, int), long>();
        return new JsonObject
        {
            ["start_time"] = Period.Start, ["end_time"] = Period.End,
            ["person_honor"] = honour.ValueOf(lord, Contest.Lords),
            ["group_honor"] = honour.ValueOf(lord, Contest.Alliances),
            ["king_honor"] = honour.ValueOf(lord, Contest.Kingdoms),
            ["task_list"] = Tables["ancient_honor_task"].Where(static task => task.Value.Text("counts") != "")
                .Keyed(static task => task.Key, task => new JsonObject
                {
                    ["fn"] = lord.StateIn(run).Int("tasks." + task.Key),
                    ["num"] = Progress(task.Value.Text("counts"), task.Value.Int("task_type")),
                }),
        };

        long Progress(string counts, int scope) =>
            known.TryGetValue((counts, scope), out var value)
                ? value
                : known[(counts, scope)] = Board(counts).ValueOf(lord, scope);
    }

    public void ClaimTask(Player lord, string id)
    {
        lord.StateIn(run).TakeOnce("tasks." + id, IsDone(View(lord), id));
        lord.Gain(Tables["ancient_honor_task"].At(id + ".reward"));
    }

    public JsonObject EventsView(Player lord) =>
        Tables["ancient_task"].Keyed(static row => row.Key, row => EventEntry(lord, row.Key));

    public void ClaimEvent(Player lord, string id)
    {
        lord.StateIn(run).TakeOnce("events." + id, EventEntry(lord, id).Int("fn") == Finished);
        lord.Gain(Tables["ancient_task"].At(id + ".reward"));
    }

    public IEnumerable<JsonNode?> Unclaimed(Player lord)
    {
        if (!HasTakenPart(lord))
            return [];
        var view = View(lord);
        return Tables["ancient_honor_task"]
            .Where(task => IsDone(view, task.Key) && view.Int($"task_list.{task.Key}.fn") != Taken)
            .Concat(Tables["ancient_task"].Where(row => EventEntry(lord, row.Key).Int("fn") == Finished))
            .Select(static row => row.Value!["reward"]);
    }

    public int ScopeOf(string id) =>
        Tables["ancient_task"].Int(id + ".rank_type") is Contest.Alliances or Contest.Kingdoms
            ? Tables["ancient_task"].Int(id + ".rank_type")
            : Contest.Lords;

    [Due]
    private static void AwardHonour(Turn turn, string number)
    {
        foreach (var (scope, tiers) in turn.Tables["ancient_honor_rank"])
            Of(turn, number).Board(Honour).Award(int.Parse(scope), tiers, "word_" + AncientRealm.Event);
    }

    [Due]
    private static void AwardEvent(Turn turn, string key)
    {
        var honours = Of(turn, key.Split(':')[0]);
        var id = key.Split(':')[1];
        honours.EventBoard(id).Award(honours.ScopeOf(id), turn.Tables["ancient_task_rank"][id],
            turn.Tables["ancient_task"].Text(id + ".key"));
        foreach (var lord in turn.Services.Sockets.Listeners.Select(turn.PlayerOf).Where(honours.HasTakenPart))
            honours.TellEvents(lord);
    }

    private bool IsDone(JsonObject view, string id) => Tables["ancient_honor_task"][id] is var row
        && view.Tree("task_list." + id) is { } task && task.Number("num") >= row.Number("target_num")
        && view.Number("person_honor") >= row.Number("honor")
        && (row.Int("status") != AfterThePeriod || turn.Now >= Period.End);

    private static Honours Of(Turn turn, string number) =>
        new(turn, turn.Calendar.Run(AncientRealm.Event, long.Parse(number))!.Value);

    private void TellEvents(Player lord) => lord.PushProperty("ancientView.eventsView", EventsView(lord));

    /// <summary>What his alliance or kingdom has reached is only his when he has been to the realm.</summary>
    private bool HasTakenPart(Player lord) => lord.StateIn(run).ContainsKey("ghost");

    private JsonObject EventEntry(Player lord, string id)
    {
        var board = EventBoard(id);
        var row = Tables["ancient_task"][id];
        var own = lord.StateIn(run);
        var standing = board.StandingOf(lord, ScopeOf(id));
        var level = own.Int("level." + id);
        var target = row.Number("target_num");
        var num = row.Int("type") == ByRank ? standing?.Rank ?? target + 1 : standing?.Value ?? 0;
        var isReached = HasTakenPart(lord) && row.Int("type") switch
        {
            ByRank => num <= target,
            ByLevel => level >= target,
            _ => num >= target,
        };
        return new JsonObject
        {
            ["fn"] = turn.Now < board.Run.Start
                ? Closed
                : turn.Now < board.Run.End ? Running : own.Int("events." + id) == Taken ? Taken
                    : isReached ? Finished : Missed,
            ["num"] = num, ["lv"] = level, ["last_time"] = Math.Max(0, board.Run.End - turn.Now),
        };
    }
}
