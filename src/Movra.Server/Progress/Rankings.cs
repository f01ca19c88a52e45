namespace Movra.Server;

/// <summary>Rankings by value, the highest first. Of two equal values, that with the lower id comes first.</summary>
internal sealed class Rankings : Feature
{
    private const int NpcCount = 50, PeriodsKept = 10;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS scores (
            board TEXT NOT NULL, period TEXT NOT NULL, who INTEGER NOT NULL, value INTEGER NOT NULL, PRIMARY KEY (board, period, who));
        CREATE INDEX IF NOT EXISTS scores_by_value ON scores (board, period, value DESC, who);
        """;

    /// <summary>Returns places of a ranking, without the first <paramref name="skip"/>.</summary>
    public static List<Standing> Page(Transaction tx, RankingQuery list, int skip, int count) => [.. tx.Sql
        .All($"SELECT who, value FROM ({list.Sql}) ORDER BY value DESC, who LIMIT @2 OFFSET @3", list.First,
            list.Second, count, skip)
        .Select((row, i) => new Standing(skip + i + 1, (long)row[0]!, (long)row[1]!))];

    /// <summary>Returns the place of a lord or alliance; null if it isn't in the ranking.</summary>
    public static Standing? StandingOf(Transaction tx, RankingQuery list, long who)
    {
        if (tx.Sql.First($"SELECT value FROM ({list.Sql}) WHERE who = @2", list.First, list.Second,
            who) is not [long value])
            return null;
        var ahead = tx.Sql.Value<long>(
            $"SELECT COUNT(*) FROM ({list.Sql}) WHERE value > @2 OR value = @2 AND who < @3", list.First, list.Second,
            value, who);
        return new Standing((int)ahead + 1, who, value);
    }

    public static long ScoreOf(Transaction tx, string board, string period, long who) =>
        tx.Sql.Value<long>(
            "SELECT value FROM scores WHERE board = @0 AND period = @1 AND who = @2", board, period, who);

    public static void SetScore(Transaction tx, string board, string period, long who, long value) =>
        tx.Sql.Run("INSERT OR REPLACE INTO scores VALUES (@0, @1, @2, @3)", board, period, who, value);

    /// <summary>Returns the ranking of a period. The first call adds the scores of some NPCs.</summary>
    /// <param name="best">The approximate score of the best NPC. The others have less, down to a fiftieth of
    /// it.</param>
    public static RankingQuery GetBoard(Transaction tx, string board, string period, long best)
    {
        if (tx.Sql.First("SELECT 1 FROM scores WHERE board = @0 AND period = @1", board, period) == null)
        {
            DeleteOldScores(tx, board, period);
            var seeded = tx.Sql.Column<long>(
                "SELECT id FROM lords WHERE id >= @0 AND kingdom = @1", Lords.FirstNpcId, Player.StartKingdom);
            foreach (var (place, rival) in tx.Random.Draw(seeded, NpcCount).Index())
                SetScore(tx, board, period, rival, (long)(best * Math.Pow(0.925, place + tx.Random.NextDouble())) + 1);
        }
        return RankingQuery.OfBoard(board, period);
    }

    /// <summary>Deletes scores of past periods that no client can show any more, before a new period begins.</summary>
    public static void DeleteOldScores(Transaction tx, string board, string period) => tx.Sql.Run(
        "DELETE FROM scores WHERE board = @0 AND substr(period, instr(period, '#') + 1) + 0 <= substr(@1, instr(@1, '#') + 1) - @2",
        board, period, PeriodsKept);

    /// <summary>Sets a player's score in a period, and schedules the awards for its end.</summary>
    /// <param name="prizes">The name of the <see cref="ScheduledAttribute"/> method that makes the awards; its key is
    /// the period's id.</param>
    public static void SubmitScore(Player player, string board, Period period, long value, long best,
        string? prizes = null)
    {
        GetBoard(player.Tx, board, period.Id, best);
        SetScore(player.Tx, board, period.Id, player.Id, value);
        if (prizes != null)
            player.Tx.Scheduler.Schedule(prizes, period.Id, period.End);
    }
}
