using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// An alliance in one run of the league: tasks until its last day, then rewards. What seeded members score is worked
/// out from the time that has passed, so nothing ticks.
/// </summary>
internal sealed class League(Alliance alliance, Period run)
{
    public const string Name = "LEAGUE";

    private const int Offered = 8, MostSeededTasks = 4, SeededTaskScore = 40;

    public Period Run => run;

    public long RewardTime => RewardTimeOf(run);

    public int Level => State.Int("level");

    /// <summary>How many each member may take without buying any.</summary>
    public int Tasks => Turn.Tables["union_condition"].Int($"{Level}.task_time");

    /// <summary>The league of the next run; the present one while tasks are done.</summary>
    public int NewLevel => Turn.Now < RewardTime ? Level : LevelAfter(Level, Rank);

    public int Rank => Standings().FindIndex(standing => standing.Alliance == alliance) + 1;

    /// <summary>By the stages that were reached: the goods of which each member picks one.</summary>
    public JsonObject Choices
    {
        get
        {
            var (score, last) = (Score(), Turn.Tables["union_condition"].Int($"{Level}.stage"));
            return Turn.Tables["union_integral"]
                .Where(row => int.Parse(row.Key) <= last && row.Value.Number("integral") <= score)
                .Keyed(static row => row.Key, static row => row.Value!["reward"]!.DeepClone());
        }
    }

    /// <summary>What its place brings each member.</summary>
    public JsonNode? Prize => Turn.Tables["union_match"].At($"{NewLevel}.{Rank}.reward");

    /// <summary>The tasks on offer, each with the time from which it can be taken.</summary>
    public JsonObject Offers => State.Need("offers");

    private Turn Turn => alliance.Turn;

    private JsonObject Kept => alliance.Data.Need("league");

    private JsonObject State => Kept.Number("run") == run.Number ? Kept : Begin();

    public static long RewardTimeOf(Period run) => run.End - Calendar.Day;

    public static League? Of(Player player) =>
        player.Alliance is { } alliance && player.Turn.Calendar.Latest(Name) is { } run
            ? new League(alliance, run)
            : null;

    public (long Score, int Finished, int Accepted) ShareOf(LordSummary member)
    {
        if (!member.IsSeeded)
        {
            var share = Kept.Number("run") == run.Number ? Kept.At($"shares.{member.Id}")
                : Kept.Number("last.run") == run.Number ? Kept.At($"last.shares.{member.Id}") : null;
            return (share.Number("score"), share.Int("finished"), share.Int("accepted"));
        }
        var passed = Math.Min(1, (double)(Turn.Now - run.Start) / (RewardTime - run.Start));
        var tasks = (int)Math.Round(passed * ((member.Id * 7 + run.Number) % (MostSeededTasks + 1)));
        return (tasks * SeededTaskScore, tasks, tasks);
    }

    public long Score() => alliance.Members.Sum(member => ShareOf(member).Score);

    public List<(Alliance Alliance, long Score)> Standings() => [.. Turn.Rows
        .Column<long>("SELECT id FROM alliances WHERE kingdom = @0 ORDER BY id", alliance.Kingdom)
        .Select(id => Alliance.Find(Turn, id)!)
        .Select(rival => (rival, Score: new League(rival, run).Score())).OrderByDescending(standing => standing.Score)];

    /// <summary>Adds to a member's "score", or to the tasks that he has "accepted" or "finished".</summary>
    public void Count(Player member, string what, long amount) =>
        State.Set($"shares.{member.Id}.{what}", State.Number($"shares.{member.Id}.{what}") + amount);

    /// <summary>Another task takes its place after a while.</summary>
    public (string Id, long Time) Replace(string id)
    {
        if (!Offers.ContainsKey(id) || Offers.Number(id) > Turn.Now)
            throw new Refusal("msg_Task_Refresh");
        var next = (Id: Unoffered(Offers), Time: Turn.Now + Turn.Tables["kelda_rule"].Number("task_refresh"));
        State["offers"] = Offers.Amounts().Select(offer => offer.Id == id ? next : offer).ToTree();
        return next;
    }

    private int LevelAfter(int level, int rank) => Turn.Tables["union_condition"][$"{level}"] switch
    {
        var row when rank <= row.Int("up") => level + 1,
        var row when row.Int("down") > 0 && rank >= row.Int("down") => level - 1,
        _ => level,
    };

    private JsonObject Begin()
    {
        var level = Turn.Calendar.Run(Name, Kept.Number("run")) is { } last && Kept.Count > 0
            ? new League(alliance, last).NewLevel
            : 1;
        var offers = new JsonObject();
        while (offers.Count < Offered)
            offers[Unoffered(offers)] = 0;
        // Rivals that look at the new run later work out their own league from these.
        var before = new JsonObject { ["run"] = Kept.Number("run"), ["shares"] = Kept.CopyOf("shares") };
        alliance.Data["league"] = new JsonObject { ["run"] = run.Number, ["level"] = level, ["offers"] = offers,
            ["last"] = before };
        return Kept;
    }

    private string Unoffered(JsonObject offers) =>
        Turn.Dice.Pick(
            Turn.Tables["union_task"].Select(task => task.Key).Where(id => !offers.ContainsKey(id)).ToList());
}
