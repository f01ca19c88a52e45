using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A board on which the lords of all kingdoms score in a period, ranked alone, by alliance and by kingdom.
/// </summary>
/// <param name="Best">About what the best seeded lord has at the end; their scores grow with the time.</param>
internal sealed record Leaderboard(Transaction Tx, string Board, Period Period, long Best)
{
    public const int Lords = 1, Alliances = 2, Kingdoms = 3;

    /// <summary>A lord's home kingdom, in a query of the table of lords.</summary>
    public const string HomeOfLord = "coalesce(looks ->> 'home', kingdom)";

    private const int RivalsOfKingdom = 30, Listed = 200;
    private const long FirstNpcId = Server.Lords.FirstNpcId;

    private string Scores => $"""
        SELECT id, alliance, {HomeOfLord} AS home, CASE WHEN id < {FirstNpcId} THEN value ELSE value * {PercentOver} / 100 END AS points
        FROM scores JOIN lords ON id = who WHERE board = @0 AND period = @1
        """;

    private long PercentOver => Math.Clamp(100 * (Tx.Now - Period.Start) / (Period.End - Period.Start) + 2, 0, 100);

    public static List<int> Rivals(GameTables tables) =>
        [.. tables["kingdoms"].Where(static row => row.Value.Int("ancient") == 0)
            .Select(static row => int.Parse(row.Key))];

    /// <summary>Counts only within the period, and sees to it that its prizes are given at its end.</summary>
    /// <param name="prizes">The name of a <see cref="ScheduledAttribute"/> method; its key is the run's number.</param>
    public void Add(long lord, long points, string? prizes = null)
    {
        if (!Period.Contains(Tx.Now) || points < 1)
            return;
        Seed();
        Rankings.Set(Tx, Board, Period.Id, lord, Rankings.Score(Tx, Board, Period.Id, lord) + points);
        if (prizes != null)
            Tx.Scheduler.Schedule(prizes, Period.Number, Period.End);
    }

    /// <summary>Where a lord stands, or his alliance or kingdom; null without points.</summary>
    public Standing? StandingOf(Player lord, int scope) => Rankings.StandingOf(
        Tx, ListOf(scope),
        scope switch { Alliances => lord.AllianceId, Kingdoms => lord.Home.Kingdom, _ => lord.Id });

    public long ValueOf(Player lord, int scope) => StandingOf(lord, scope)?.Value ?? 0;

    public List<Standing> Standings(int scope) => Rankings.Page(Tx, ListOf(scope), 0, Listed);

    /// <summary>The first rows, as clients read them.</summary>
    public List<JsonObject> Top(int scope, int count) =>
        Rankings.Page(Tx, ListOf(scope), 0, count).ConvertAll(place => RowOf(place, scope));

    /// <summary>The real players who have scored.</summary>
    public List<Player> Players() => Tx.Sql
        .Column<long>("SELECT who FROM scores WHERE board = @0 AND period = @1 AND who < @2", Board, Period.Id,
            FirstNpcId)
        .ConvertAll(Tx.PlayerOf);

    /// <summary>Pays each of them what his place wins.</summary>
    /// <param name="name">The key of the board's name.</param>
    public void Award(int scope, JsonNode? tiers, string name)
    {
        foreach (var lord in Players())
            if (StandingOf(lord, scope) is { } standing)
                lord.AwardPlace(name, tiers, standing.Rank);
    }

    /// <summary>
    /// Pays each of them by the tiers "personal" for his place, and by "union" for that of his alliance.
    /// </summary>
    public void AwardLordsAndAlliances(JsonObject tiers)
    {
        foreach (var lord in Players())
            foreach (var (name, scope) in ((string, int)[])[("personal", Lords), ("union", Alliances)])
                if (StandingOf(lord, scope) is { } standing)
                    lord.AwardPlace("word_" + Period.Name, tiers[name], standing.Rank);
    }

    /// <param name="amongAllies">Ranks only the lords of the viewer's alliance.</param>
    public JsonObject Page(Player viewer, int scope, bool amongAllies = false)
    {
        var list = amongAllies ? ListOf(Lords, $"alliance = {viewer.AllianceId}") : ListOf(scope);
        var places = Rankings.Page(Tx, list, 0, Listed);
        return new JsonObject
        {
            ["rank_list"] = new JsonArray([.. places.Select(place => RowOf(place, scope))]),
            ["my_rank"] =
                (amongAllies ? Rankings.StandingOf(Tx, list, viewer.Id) : StandingOf(viewer, scope))?.Rank ?? 0,
            ["page"] = 1, ["page_max"] = 1, ["total"] = places.Count,
        };
    }

    private RankingQuery ListOf(int scope, string condition = "1")
    {
        Seed();
        var who = scope switch { Alliances => "alliance", Kingdoms => "home", _ => "id" };
        return new RankingQuery(
            $"SELECT {who} AS who, SUM(points) AS value FROM ({Scores}) WHERE {who} <> 0 AND points > 0 AND {condition} GROUP BY {who}",
            Board, Period.Id);
    }

    private void Seed()
    {
        if (Tx.Now < Period.Start
            || Tx.Sql.First("SELECT 1 FROM scores WHERE board = @0 AND period = @1", Board, Period.Id) != null)
            return;
        Rankings.ForgetOld(Tx, Board, Period.Id);
        foreach (var kingdom in Rivals(Tx.Tables))
        {
            var seeded = Tx.Sql.Column<long>(
                "SELECT id FROM lords WHERE id >= @0 AND kingdom = @1", FirstNpcId, kingdom);
            foreach (var (place, rival) in Tx.Random.Draw(seeded, RivalsOfKingdom).Index())
                Rankings.Set(
                    Tx, Board, Period.Id, rival, (long)(Best * Math.Pow(0.88, place + Tx.Random.NextDouble())) + 1);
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
        if (Alliance.Find(Tx, lord?.Alliance ?? 0) is { } his)
        {
            (row["gid"], row["gName"], row["gSName"], row["gKid"]) = ($"{his.Id}", his.Name, his.Tag, his.Kingdom);
            row["g_img"] = his.Settings["g_img"]?.ToString() ?? "BAN1";
        }
        return row;
    }
}
