using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// An alliance in one period of the league: members do tasks until the last day, which is for the rewards. The scores
/// of NPC members are calculated from the time that has passed.
/// </summary>
internal sealed class LeagueEntry(Alliance alliance, Period period)
{
    public const string Event = "LEAGUE";

    private const int OfferCount = 8, MaxNpcTasks = 4, NpcTaskScore = 40;

    public Period Period => period;

    public long RewardTime => RewardTimeOf(period);

    public int Level => State.Int("level");

    /// <summary>How many tasks each member may take without buying more.</summary>
    public int TasksPerMember => Tx.Tables["union_condition"].Int($"{Level}.task_time");

    /// <summary>
    /// The alliance's league level in the next period; the present level while members still do tasks.
    /// </summary>
    public int NewLevel => Tx.Now < RewardTime ? Level : LevelAfter(Level, Rank);

    public int Rank => Standings().FindIndex(standing => standing.Alliance == alliance) + 1;

    /// <summary>
    /// For each stage that the alliance's score has reached, the goods from which each member can choose one.
    /// </summary>
    public JsonObject RewardChoices
    {
        get
        {
            var (score, maxStage) = (Score(), Tx.Tables["union_condition"].Int($"{Level}.stage"));
            return Tx.Tables["union_integral"]
                .Where(row => int.Parse(row.Key) <= maxStage && row.Value.Long("integral") <= score)
                .ToJsonObject(static row => row.Key, static row => row.Value!["reward"]!.DeepClone());
        }
    }

    /// <summary>The reward that each member gets for the alliance's rank.</summary>
    public JsonNode? RankReward => Tx.Tables["union_match"].At($"{NewLevel}.{Rank}.reward");

    /// <summary>The tasks on offer, each with the time from which it can be taken.</summary>
    public JsonObject OfferedTasks => State.GetOrAdd("offers");

    private Transaction Tx => alliance.Tx;

    /// <summary>
    /// The alliance's data about the latest period that it has begun, which may be earlier than this one.
    /// </summary>
    private JsonObject Stored => alliance.Data.GetOrAdd("league");

    /// <summary>
    /// The alliance's data about this period. Reading it begins the period for the alliance if necessary.
    /// </summary>
    private JsonObject State => Stored.Long("run") == period.Number ? Stored : StartPeriod();

    /// <summary>What players have contributed in this period, including those who have left the alliance.</summary>
    private JsonNode? Shares =>
        Stored.Long("run") == period.Number ? Stored["shares"]
            : Stored.Long("last.run") == period.Number ? Stored.At("last.shares") : null;

    public static long RewardTimeOf(Period period) => period.End - Calendar.SecondsPerDay;

    public static LeagueEntry? Of(Player player) =>
        player.Alliance is { } alliance && player.Tx.Calendar.Latest(Event) is { } period
            ? new LeagueEntry(alliance, period)
            : null;

    public (long Score, int Finished, int Accepted) GetContribution(LordSummary member)
    {
        if (!member.IsNpc)
        {
            var share = Shares.At($"{member.Id}");
            return (share.Long("score"), share.Int("finished"), share.Int("accepted"));
        }
        var progress = Math.Min(1, (double)(Tx.Now - period.Start) / (RewardTime - period.Start));
        var tasks = (int)Math.Round(progress * ((member.Id * 7 + period.Number) % (MaxNpcTasks + 1)));
        return (tasks * NpcTaskScore, tasks, tasks);
    }

    public long Score() =>
        Shares.Members().Sum(static share => share.Value.Long("score"))
            + alliance.Members.Where(static member => member.IsNpc).Sum(member => GetContribution(member).Score);

    public List<(Alliance Alliance, long Score)> Standings() => [.. Tx.Sql
        .Column<long>("SELECT id FROM alliances WHERE kingdom = @0 ORDER BY id", alliance.Kingdom)
        .Select(id => Alliance.Find(Tx, id)!)
        .Select(rival => (rival, Score: new LeagueEntry(rival, period).Score()))
            .OrderByDescending(standing => standing.Score)];

    /// <summary>Adds to a member's "score", or to the number of tasks that he has "accepted" or "finished".</summary>
    public void AddToContribution(Player member, string field, long amount) =>
        State.Set($"shares.{member.Id}.{field}", State.Long($"shares.{member.Id}.{field}") + amount);

    /// <summary>
    /// Replaces a task on offer with a new one, which can be taken after a while. Refuses the request if the old one
    /// isn't on offer or can't be taken yet.
    /// </summary>
    public (string Id, long Time) ReplaceOfferedTask(string id)
    {
        if (!OfferedTasks.ContainsKey(id) || OfferedTasks.Long(id) > Tx.Now)
            throw new RefusalException("msg_Task_Refresh");
        var next = (Id: PickTask(OfferedTasks), Time: Tx.Now + Tx.Tables["kelda_rule"].Long("task_refresh"));
        State["offers"] = OfferedTasks.Amounts().Select(offer => offer.Id == id ? next : offer).ToTree();
        return next;
    }

    private int LevelAfter(int level, int rank) => Tx.Tables["union_condition"][$"{level}"] switch
    {
        var row when rank <= row.Int("up") => level + 1,
        var row when row.Int("down") > 0 && rank >= row.Int("down") => level - 1,
        _ => level,
    };

    private JsonObject StartPeriod()
    {
        var level = Tx.Calendar.Find(Event, Stored.Long("run")) is { } lastPeriod && Stored.Count > 0
            ? new LeagueEntry(alliance, lastPeriod).NewLevel
            : 1;
        var offers = new JsonObject();
        while (offers.Count < OfferCount)
            offers[PickTask(offers)] = 0;
        // Keeps the scores of the last period. Rivals that begin the new period later need them to calculate their own
        // level.
        var previous = new JsonObject { ["run"] = Stored.Long("run"), ["shares"] = Stored.CopyOf("shares") };
        alliance.Data["league"] = new JsonObject { ["run"] = period.Number, ["level"] = level, ["offers"] = offers,
            ["last"] = previous };
        return Stored;
    }

    private string PickTask(JsonObject offers) =>
        Tx.Random.Pick(
            Tx.Tables["union_task"].Select(task => task.Key).Where(id => !offers.ContainsKey(id)).ToList());
}
