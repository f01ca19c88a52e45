namespace Movra.Server;

/// <summary>Lists by value, the highest first; ties go to the lower id.</summary>
internal sealed class Rankings : Feature
{
    private const int Rivals = 50, RunsKept = 10;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS scores (
            board TEXT NOT NULL, period TEXT NOT NULL, who INTEGER NOT NULL, value INTEGER NOT NULL, PRIMARY KEY (board, period, who));
        CREATE INDEX IF NOT EXISTS scores_by_value ON scores (board, period, value DESC, who);
        """;

    /// <summary>The places after the first <paramref name="skip"/>.</summary>
    public static List<Standing> Page(Transaction tx, RankingQuery list, int skip, int count) => [.. tx.Sql
        .All($"SELECT who, value FROM ({list.Sql}) ORDER BY value DESC, who LIMIT @2 OFFSET @3", list.First,
            list.Second, count, skip)
        .Select((row, i) => new Standing(skip + i + 1, (long)row[0]!, (long)row[1]!))];

    /// <summary>Null for somebody who isn't in the list.</summary>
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

    public static long Score(Transaction tx, string board, string period, long who) =>
        tx.Sql.Value<long>(
            "SELECT value FROM scores WHERE board = @0 AND period = @1 AND who = @2", board, period, who);

    public static void Set(Transaction tx, string board, string period, long who, long value) =>
        tx.Sql.Run("INSERT OR REPLACE INTO scores VALUES (@0, @1, @2, @3)", board, period, who, value);

    /// <summary>The board of a period. When it is first asked for, seeded lords come onto it.</summary>
    /// <param name="best">About what the best of them has; the others fall off towards a fiftieth of it.</param>
    public static RankingQuery Board(Transaction tx, string board, string period, long best)
    {
        if (tx.Sql.First("SELECT 1 FROM scores WHERE board = @0 AND period = @1", board, period) == null)
        {
            ForgetOld(tx, board, period);
            var seeded = tx.Sql.Column<long>(
                "SELECT id FROM lords WHERE id >= @0 AND kingdom = @1", Lords.FirstNpcId, Player.StartKingdom);
            foreach (var (place, rival) in tx.Random.Draw(seeded, Rivals).Index())
                Set(tx, board, period, rival, (long)(best * Math.Pow(0.925, place + tx.Random.NextDouble())) + 1);
        }
        return RankingQuery.OfBoard(board, period);
    }

    /// <summary>Before a board's next run: those go at which nobody can look any more.</summary>
    public static void ForgetOld(Transaction tx, string board, string period) => tx.Sql.Run(
        "DELETE FROM scores WHERE board = @0 AND substr(period, instr(period, '#') + 1) + 0 <= substr(@1, instr(@1, '#') + 1) - @2",
        board, period, RunsKept);

    /// <summary>Sets a player's score in a period, and sees to it that its prizes are given at its end.</summary>
    /// <param name="prizes">The name of a <see cref="ScheduledAttribute"/> method; its key is the period's id.</param>
    public static void SubmitScore(Player player, string board, Period period, long value, long best,
        string? prizes = null)
    {
        Board(player.Tx, board, period.Id, best);
        Set(player.Tx, board, period.Id, player.Id, value);
        if (prizes != null)
            player.Tx.Scheduler.Schedule(prizes, period.Id, period.End);
    }
}
