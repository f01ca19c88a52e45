namespace Movra.Server;

/// <summary>Rankings by value, the highest first. If two values are equal, the lower id comes first.</summary>
internal sealed class Rankings : Feature
{
    private const int NpcCount = 50, PeriodsKept = 10;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS scores (
            board TEXT NOT NULL, period TEXT NOT NULL, who INTEGER NOT NULL, value INTEGER NOT NULL, PRIMARY KEY (board, period, who));
        CREATE INDEX IF NOT EXISTS scores_by_value ON scores (board, period, value DESC, who);
        """;

    /// <summary>Returns the given number of entries, beginning after the first <paramref name="skip"/>.</summary>
    public static List<Standing> Page(Transaction tx, RankingQuery query, int skip, int count) => [.. tx.Sql
        .All($"SELECT who, value FROM ({query.Sql}) ORDER BY value DESC, who LIMIT @2 OFFSET @3", query.Parameter0,
            query.Parameter1, count, skip)
        .Select((row, i) => new Standing(skip + i + 1, (long)row[0]!, (long)row[1]!))];

    /// <summary>Returns the rank and value of a lord, alliance or kingdom; null if it isn't in the ranking.</summary>
    public static Standing? StandingOf(Transaction tx, RankingQuery query, long who)
    {
        if (tx.Sql.First($"SELECT value FROM ({query.Sql}) WHERE who = @2", query.Parameter0, query.Parameter1,
            who) is not [long value])
            return null;
        var countAhead = tx.Sql.Value<long>(
            $"SELECT COUNT(*) FROM ({query.Sql}) WHERE value > @2 OR value = @2 AND who < @3", query.Parameter0,
            query.Parameter1,
            value, who);
        return new Standing((int)countAhead + 1, who, value);
    }

    public static long ScoreOf(Transaction tx, string board, string period, long who) =>
        tx.Sql.Value<long>(
            "SELECT value FROM scores WHERE board = @0 AND period = @1 AND who = @2", board, period, who);

    public static void SetScore(Transaction tx, string board, string period, long who, long value) =>
        tx.Sql.Run("INSERT OR REPLACE INTO scores VALUES (@0, @1, @2, @3)", board, period, who, value);

    /// <summary>
    /// Returns the ranking of a period. The first call for a period adds scores of random NPCs whose castles are high
    /// enough for all events, and deletes the scores of old periods.
    /// </summary>
    /// <param name="bestNpcScore">The approximate score of the best NPC. The weakest has about a fiftieth of
    /// it.</param>
    /// <param name="isWorldwide">Whether NPCs of every kingdom take part, not only those of the kingdom in which
    /// players start.</param>
    public static RankingQuery GetBoard(
        Transaction tx, string board, string period, long bestNpcScore, bool isWorldwide = false)
    {
        if (tx.Sql.First("SELECT 1 FROM scores WHERE board = @0 AND period = @1", board, period) == null)
        {
            DeleteOldScores(tx, board, period);
            foreach (var kingdom in isWorldwide ? Leaderboard.GetKingdoms(tx.Tables) : [Player.StartKingdom])
            {
                var npcs = tx.Sql.Column<long>(
                    "SELECT id FROM lords WHERE id >= @0 AND kingdom = @1 AND castle >= @2", Lords.FirstNpcId,
                    kingdom, AncientRealm.MinCastleLevel);
                foreach (var (index, npc) in tx.Random.Draw(npcs, NpcCount).Index())
                    SetScore(tx, board, period, npc,
                        (long)(bestNpcScore * Math.Pow(0.925, index + tx.Random.NextDouble())) + 1);
            }
        }
        return RankingQuery.OfBoard(board, period);
    }

    /// <summary>Returns the ranking of a period as it is now; the scores of NPCs grow until the period ends.</summary>
    public static RankingQuery GetCurrentBoard(Transaction tx, string board, Period period, long bestNpcScore) =>
        GetBoard(tx, board, period.Id, bestNpcScore).At(tx.Now, period);

    /// <summary>Deletes the scores of old periods, which clients no longer show.</summary>
    public static void DeleteOldScores(Transaction tx, string board, string period) => tx.Sql.Run(
        "DELETE FROM scores WHERE board = @0 AND substr(period, instr(period, '#') + 1) + 0 <= substr(@1, instr(@1, '#') + 1) - @2",
        board, period, PeriodsKept);

    /// <summary>
    /// Sets a player's score in a period. Also schedules the awards for the period's end if a method is given.
    /// </summary>
    /// <param name="awardMethod">The name of the <see cref="ScheduledAttribute"/> method that awards the prizes. It is
    /// called with the period's id.</param>
    public static void SubmitScore(Player player, string board, Period period, long value, long bestNpcScore,
        string? awardMethod = null, bool isWorldwide = false)
    {
        GetBoard(player.Tx, board, period.Id, bestNpcScore, isWorldwide);
        SetScore(player.Tx, board, period.Id, player.Id, value);
        if (awardMethod != null)
            player.Tx.Scheduler.Schedule(awardMethod, period.Id, period.End);
    }
}
