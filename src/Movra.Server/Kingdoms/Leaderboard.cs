using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A ranking of the points that lords of all kingdoms score during a period, by lord, alliance or kingdom.
/// </summary>
/// <param name="BestNpcScore">The approximate final score of the best NPC; the scores of NPCs grow during the
/// period.</param>
internal sealed record Leaderboard(Transaction Tx, string Board, Period Period, long BestNpcScore)
{
    public const int Lords = 1, Alliances = 2, Kingdoms = 3;

    /// <summary>An SQL expression for a lord's home kingdom, for queries of the table of lords.</summary>
    public const string HomeKingdomSql = "coalesce(looks ->> 'home', kingdom)";

    private const int NpcsPerKingdom = 30, MaxRows = 200;
    private const long FirstNpcId = Server.Lords.FirstNpcId;

    private string Scores => $"""
        SELECT id, alliance, {HomeKingdomSql} AS home, CASE WHEN id < {FirstNpcId} THEN value ELSE value * {PercentElapsed} / 100 END AS points
        FROM scores JOIN lords ON id = who WHERE board = @0 AND period = @1
        """;

    private long PercentElapsed => Math.Clamp(100 * (Tx.Now - Period.Start) / (Period.End - Period.Start) + 2, 0, 100);

    public static List<int> GetKingdoms(GameTables tables) =>
        [.. tables["kingdoms"].Where(static row => row.Value.Int("ancient") == 0)
            .Select(static row => int.Parse(row.Key))];

    /// <summary>Adds points if the period is running, and schedules the awards for its end.</summary>
    /// <param name="prizes">The name of the <see cref="ScheduledAttribute"/> method that makes the awards; its key is
    /// the period's number.</param>
    public void Add(long lord, long points, string? prizes = null)
    {
        if (!Period.Contains(Tx.Now) || points < 1)
            return;
        AddNpcScores();
        Rankings.SetScore(Tx, Board, Period.Id, lord, Rankings.ScoreOf(Tx, Board, Period.Id, lord) + points);
        if (prizes != null)
            Tx.Scheduler.Schedule(prizes, Period.Number, Period.End);
    }

    /// <summary>Returns the place of a lord, his alliance or his kingdom; null if it has no points.</summary>
    public Standing? StandingOf(Player lord, int scope) => Rankings.StandingOf(
        Tx, QueryFor(scope),
        scope switch { Alliances => lord.AllianceId, Kingdoms => lord.Home.Kingdom, _ => lord.Id });

    public long ValueOf(Player lord, int scope) => StandingOf(lord, scope)?.Value ?? 0;

    public List<Standing> Standings(int scope) => Rankings.Page(Tx, QueryFor(scope), 0, MaxRows);

    /// <summary>Returns the first rows in the form that clients read.</summary>
    public List<JsonObject> Top(int scope, int count) =>
        Rankings.Page(Tx, QueryFor(scope), 0, count).ConvertAll(place => RowOf(place, scope));

    /// <summary>Returns the players who have scored, without NPCs.</summary>
    public List<Player> Players() => Tx.Sql
        .Column<long>("SELECT who FROM scores WHERE board = @0 AND period = @1 AND who < @2", Board, Period.Id,
            FirstNpcId)
        .ConvertAll(Tx.PlayerOf);

    /// <summary>
    /// Awards every player who has scored the prize for his place, or for that of his alliance or kingdom.
    /// </summary>
    /// <param name="name">The text key of the ranking's name.</param>
    public void Award(int scope, JsonNode? tiers, string name)
    {
        foreach (var lord in Players())
            if (StandingOf(lord, scope) is { } standing)
                lord.AwardRank(name, tiers, standing.Rank);
    }

    /// <summary>
    /// Awards every player who has scored two prizes: one of the tiers "personal" for his own place, and one of the
    /// tiers "union" for that of his alliance.
    /// </summary>
    public void AwardLordsAndAlliances(JsonObject tiers)
    {
        foreach (var lord in Players())
            foreach (var (name, scope) in ((string, int)[])[("personal", Lords), ("union", Alliances)])
                if (StandingOf(lord, scope) is { } standing)
                    lord.AwardRank("word_" + Period.Name, tiers[name], standing.Rank);
    }

    /// <param name="amongAllies">Whether to rank only the lords of the viewer's alliance.</param>
    public JsonObject Page(Player viewer, int scope, bool amongAllies = false)
    {
        var list = amongAllies ? QueryFor(Lords, $"alliance = {viewer.AllianceId}") : QueryFor(scope);
        var places = Rankings.Page(Tx, list, 0, MaxRows);
        return new JsonObject
        {
            ["rank_list"] = new JsonArray([.. places.Select(place => RowOf(place, scope))]),
            ["my_rank"] =
                (amongAllies ? Rankings.StandingOf(Tx, list, viewer.Id) : StandingOf(viewer, scope))?.Rank ?? 0,
            ["page"] = 1, ["page_max"] = 1, ["total"] = places.Count,
        };
    }

    private RankingQuery QueryFor(int scope, string condition = "1")
    {
        AddNpcScores();
        var who = scope switch { Alliances => "alliance", Kingdoms => "home", _ => "id" };
        return new RankingQuery(
            $"SELECT {who} AS who, SUM(points) AS value FROM ({Scores}) WHERE {who} <> 0 AND points > 0 AND {condition} GROUP BY {who}",
            Board, Period.Id);
    }

    private void AddNpcScores()
    {
        if (Tx.Now < Period.Start
            || Tx.Sql.First("SELECT 1 FROM scores WHERE board = @0 AND period = @1", Board, Period.Id) != null)
            return;
        Rankings.DeleteOldScores(Tx, Board, Period.Id);
        foreach (var kingdom in GetKingdoms(Tx.Tables))
        {
            var seeded = Tx.Sql.Column<long>(
                "SELECT id FROM lords WHERE id >= @0 AND kingdom = @1", FirstNpcId, kingdom);
            foreach (var (place, rival) in Tx.Random.Draw(seeded, NpcsPerKingdom).Index())
                Rankings.SetScore(
                    Tx, Board, Period.Id, rival,
                    (long)(BestNpcScore * Math.Pow(0.88, place + Tx.Random.NextDouble())) + 1);
        }
    }

    private JsonObject RowOf(Standing place, int scope)
    {
        var alliance = scope == Alliances ? Alliance.Find(Tx, place.ParticipantId) : null;
        var lord = Tx.Lords.Find(
            scope == Kingdoms ? Throne.KingOf(Tx, (int)place.ParticipantId) : alliance?.Leader ?? place.ParticipantId);
        var row = lord?.Card() ?? [];
        (row["rank"], row["num"], row["uid"]) = (place.Rank, place.Value, lord?.Uidk);
        row["kid"] = scope == Kingdoms ? place.ParticipantId : lord?.HomeKingdom;
        row[scope == Kingdoms ? "k_uname" : "cu_name"] = lord?.Name;
        if (Alliance.Find(Tx, lord?.Alliance ?? 0) is { } lordAlliance)
        {
            (row["gid"], row["gName"], row["gSName"], row["gKid"]) =
                ($"{lordAlliance.Id}", lordAlliance.Name, lordAlliance.Tag, lordAlliance.Kingdom);
            row["g_img"] = lordAlliance.Settings["g_img"]?.ToString() ?? "BAN1";
        }
        return row;
    }
}
