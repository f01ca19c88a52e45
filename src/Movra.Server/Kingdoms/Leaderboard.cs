using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A ranking of the points that lords of all kingdoms score during a period, by lord, alliance or kingdom.
/// </summary>
/// <param name="BestNpcScore">The approximate final score of the best NPC; the scores of NPCs grow during the
/// period.</param>
internal sealed record Leaderboard(Transaction Tx, string Board, Period Period, long BestNpcScore)
{
    public const int ByLord = 1, ByAlliance = 2, ByKingdom = 3;

    /// <summary>An SQL expression for a lord's home kingdom, for queries of the table of lords.</summary>
    public const string HomeKingdomSql = "coalesce(looks ->> 'home', kingdom)";

    private const int NpcsPerKingdom = 30, MaxRows = 200;
    private const long FirstNpcId = Server.Lords.FirstNpcId;

    // Points that an NPC has really earned are stored under the period's id with this suffix. They count at once, and
    // replace his simulated score.
    private const string Earned = " earned";

    private string ScoresSql => $"""
        SELECT id, alliance, {HomeKingdomSql} AS home, value AS points
        FROM (
            {RankingQuery.OfBoard(Board, Period.Id).At(Tx.Now, Period).Sql}
            UNION ALL SELECT who, value FROM scores WHERE board = @0 AND period = @1 || '{Earned}'
        ) JOIN lords ON id = who
        """;

    /// <summary>Returns all kingdoms except the ancient realm.</summary>
    public static List<int> GetKingdoms(GameTables tables) =>
        [.. tables["kingdoms"].Where(static row => row.Value.Int("ancient") == 0)
            .Select(static row => int.Parse(row.Key))];

    /// <summary>
    /// Adds points while the period is running. Also schedules the awards for its end if a method is given.
    /// </summary>
    /// <param name="awardMethod">The name of the <see cref="ScheduledAttribute"/> method that awards the prizes. It is
    /// called with the period's number.</param>
    public void Add(long lord, long points, string? awardMethod = null)
    {
        if (!Period.Contains(Tx.Now) || points < 1)
            return;
        EnsureNpcScores();
        var id = Period.Id;
        if (lord >= FirstNpcId)
        {
            Rankings.SetScore(Tx, Board, id, lord, 0);
            id += Earned;
        }
        Rankings.SetScore(Tx, Board, id, lord, Rankings.ScoreOf(Tx, Board, id, lord) + points);
        if (awardMethod != null)
            Tx.Scheduler.Schedule(awardMethod, Period.Number, Period.End);
    }

    /// <summary>
    /// Returns the rank and points of a lord, his alliance or his kingdom, or null if there are no points.
    /// </summary>
    public Standing? StandingOf(Player lord, int grouping) => Rankings.StandingOf(
        Tx, QueryFor(grouping),
        grouping switch { ByAlliance => lord.AllianceId, ByKingdom => lord.Home.Kingdom, _ => lord.Id });

    public long ValueOf(Player lord, int grouping) => StandingOf(lord, grouping)?.Value ?? 0;

    public List<Standing> Standings(int grouping) => Rankings.Page(Tx, QueryFor(grouping), 0, MaxRows);

    /// <summary>Returns the first rows as JSON for clients.</summary>
    public List<JsonObject> Top(int grouping, int count) =>
        Rankings.Page(Tx, QueryFor(grouping), 0, count).ConvertAll(standing => RowOf(standing, grouping));

    /// <summary>Returns the players who have scored, without NPCs.</summary>
    public List<Player> Players() => Tx.Sql
        .Column<long>("SELECT who FROM scores WHERE board = @0 AND period = @1 AND who < @2", Board, Period.Id,
            FirstNpcId)
        .ConvertAll(Tx.GetPlayer);

    /// <summary>
    /// Gives the prizes in a ranking of lords, alliances or kingdoms to the players who have scored. The tiers
    /// determine which ranks have a prize.
    /// </summary>
    /// <param name="name">The text key of the ranking's name.</param>
    public void Award(int grouping, JsonNode? tiers, string name)
    {
        var mailKey =
            "letter_event_rank" + grouping switch { ByAlliance => "_union", ByKingdom => "_kingdom", _ => "" };
        foreach (var lord in Players())
            if (StandingOf(lord, grouping) is { } standing)
                lord.AwardRank(name, tiers, standing.Rank, mailKey);
    }

    /// <summary>
    /// Gives each player who has scored up to two prizes: one from the tiers "personal" for his own rank, and one from
    /// the tiers "union" for the rank of his alliance.
    /// </summary>
    public void AwardLordsAndAlliances(JsonObject tiers)
    {
        Award(ByLord, tiers["personal"], "word_" + Period.Name);
        Award(ByAlliance, tiers["union"], "word_" + Period.Name);
    }

    /// <param name="amongAllies">Whether to rank only the lords of the viewer's alliance.</param>
    public JsonObject Page(Player viewer, int grouping, bool amongAllies = false)
    {
        var list = amongAllies
            ? QueryFor(ByLord, $"alliance = {viewer.AllianceId} AND alliance <> 0")
            : QueryFor(grouping);
        var standings = Rankings.Page(Tx, list, 0, MaxRows);
        return new JsonObject
        {
            ["rank_list"] = new JsonArray([.. standings.Select(standing => RowOf(standing, grouping))]),
            ["my_rank"] =
                (amongAllies ? Rankings.StandingOf(Tx, list, viewer.Id) : StandingOf(viewer, grouping))?.Rank ?? 0,
            ["page"] = 1, ["page_max"] = 1, ["total"] = standings.Count,
        };
    }

    private RankingQuery QueryFor(int grouping, string condition = "1")
    {
        EnsureNpcScores();
        var idColumn = grouping switch { ByAlliance => "alliance", ByKingdom => "home", _ => "id" };
        return new RankingQuery(
            $"SELECT {idColumn} AS who, SUM(points) AS value FROM ({ScoresSql}) WHERE {idColumn} <> 0"
                + $" AND points > 0 AND {condition} GROUP BY {idColumn}",
            Board, Period.Id);
    }

    private void EnsureNpcScores()
    {
        if (Tx.Now < Period.Start
            || Tx.Sql.First("SELECT 1 FROM scores WHERE board = @0 AND period = @1", Board, Period.Id) != null)
            return;
        Rankings.DeleteOldScores(Tx, Board, Period.Id);
        foreach (var kingdom in GetKingdoms(Tx.Tables))
        {
            // Chooses lords who can take part in every event. Rebels attack only members of alliances. The allies of
            // real players really fight them, so they begin without points.
            var npcs = Tx.Sql.Column<long>(
                """
                SELECT id FROM lords WHERE id >= @0 AND kingdom = @1 AND castle >= @2 AND alliance <> 0
                AND (@3 <> @4 OR alliance NOT IN (SELECT alliance FROM lords WHERE id < @0))
                """,
                FirstNpcId, kingdom, AncientRealm.MinCastleLevel, Board, Rebellion.Event);
            foreach (var (index, npc) in Tx.Random.Draw(npcs, NpcsPerKingdom).Index())
                Rankings.SetScore(
                    Tx, Board, Period.Id, npc,
                    (long)(BestNpcScore * Math.Pow(0.88, index + Tx.Random.NextDouble())) + 1);
        }
    }

    private JsonObject RowOf(Standing standing, int grouping)
    {
        var alliance = grouping == ByAlliance ? Alliance.Find(Tx, standing.ParticipantId) : null;
        var lord = Tx.Lords.Find(
            grouping == ByKingdom ? Throne.KingOf(Tx, (int)standing.ParticipantId) : alliance?.LeaderId
            ?? standing.ParticipantId);
        var row = lord?.Card() ?? [];
        (row["rank"], row["num"], row["uid"]) = (standing.Rank, standing.Value, lord?.Uidk);
        row["kid"] = grouping == ByKingdom ? standing.ParticipantId : lord?.HomeKingdom;
        row[grouping == ByKingdom ? "k_uname" : "cu_name"] = lord?.Name;
        if (Alliance.Find(Tx, lord?.AllianceId ?? 0) is { } lordAlliance)
        {
            (row["gid"], row["gName"], row["gSName"], row["gKid"]) =
                ($"{lordAlliance.Id}", lordAlliance.Name, lordAlliance.Tag, lordAlliance.Kingdom);
            row["g_img"] = lordAlliance.Settings["g_img"]?.ToString() ?? "BAN1";
        }
        return row;
    }
}
