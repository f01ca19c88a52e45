namespace Movra.Server;

/// <summary>
/// Jobs that are scheduled for a later time. Each runs once, in a transaction of its own whose <see
/// cref="Transaction.Now"/> is the scheduled time.
/// </summary>
internal readonly struct Scheduler(SqlSession sql)
{
    private static readonly Dictionary<string, Action<Transaction, string>> s_methods =
        AttributedMethods.Find<ScheduledAttribute, Action<Transaction, string>>();

    /// <summary>Removes a job from the schedule and runs it.</summary>
    public static bool Run(Transaction tx, string kind, string key)
    {
        tx.Scheduler.Cancel(kind, key);
        s_methods[kind](tx, key);
        return true;
    }

    /// <summary>Schedules a job, which replaces an earlier one of the same kind and key. Returns its time.</summary>
    /// <param name="kind">The name of a method with the <see cref="ScheduledAttribute"/>.</param>
    public long Schedule(string kind, object key, long time)
    {
        sql.Run("INSERT OR REPLACE INTO agenda (kind, key, time) VALUES (@0, @1, @2)", kind, $"{key}", time);
        return time;
    }

    public void Cancel(string kind, object key) =>
        sql.Run("DELETE FROM agenda WHERE kind = @0 AND key = @1", kind, $"{key}");

    /// <summary>Returns the time of a job; 0 if it isn't scheduled.</summary>
    public long TimeOf(string kind, object key) =>
        sql.Value<long>("SELECT time FROM agenda WHERE kind = @0 AND key = @1", kind, $"{key}");

    public (string Kind, string Key, long Time)? Next() =>
        sql.First(
            "SELECT kind, key, time FROM agenda ORDER BY time, id LIMIT 1") is [string kind, string key, long time]
            ? (kind, key, time)
            : null;
}
