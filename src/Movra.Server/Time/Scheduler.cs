namespace Movra.Server;

/// <summary>
/// What will happen, and when. A row runs once, in a turn of its own whose <see cref="Transaction.Now"/> is the row's time.
/// </summary>
internal readonly struct Scheduler(SqlSession sql)
{
    private static readonly Dictionary<string, Action<Transaction, string>> s_kinds =
        AttributedMethods.Find<ScheduledAttribute, Action<Transaction, string>>();

    /// <summary>Takes a row off the agenda and runs it.</summary>
    public static bool Run(Transaction tx, string kind, string key)
    {
        tx.Scheduler.Cancel(kind, key);
        s_kinds[kind](tx, key);
        return true;
    }

    /// <summary>Plans something, in place of what was planned for that kind and key; gives the time back.</summary>
    /// <param name="kind">The name of a method that is marked <see cref="ScheduledAttribute"/>.</param>
    public long Schedule(string kind, object key, long time)
    {
        sql.Run("INSERT OR REPLACE INTO agenda (kind, key, time) VALUES (@0, @1, @2)", kind, $"{key}", time);
        return time;
    }

    public void Cancel(string kind, object key) =>
        sql.Run("DELETE FROM agenda WHERE kind = @0 AND key = @1", kind, $"{key}");

    /// <summary>0 when nothing is planned.</summary>
    public long TimeOf(string kind, object key) =>
        sql.Value<long>("SELECT time FROM agenda WHERE kind = @0 AND key = @1", kind, $"{key}");

    public (string Kind, string Key, long Time)? Next() =>
        sql.First(
            "SELECT kind, key, time FROM agenda ORDER BY time, id LIMIT 1") is [string kind, string key, long time]
            ? (kind, key, time)
            : null;
}
