namespace Movra.Server;

/// <summary>
/// What will happen, and when. A row runs once, in a turn of its own whose <see cref="Turn.Now"/> is the row's time.
/// </summary>
internal readonly struct Agenda(Rows rows)
{
    private static readonly Dictionary<string, Action<Turn, string>> s_kinds =
        Marked.Methods<DueAttribute, Action<Turn, string>>();

    /// <summary>Takes a row off the agenda and runs it.</summary>
    public static bool Happen(Turn turn, string kind, string key)
    {
        turn.Agenda.Cancel(kind, key);
        s_kinds[kind](turn, key);
        return true;
    }

    /// <summary>Plans something, in place of what was planned for that kind and key; gives the time back.</summary>
    /// <param name="kind">The name of a method that is marked <see cref="DueAttribute"/>.</param>
    public long Set(string kind, object key, long time)
    {
        rows.Run("INSERT OR REPLACE INTO agenda (kind, key, time) VALUES (@0, @1, @2)", kind, $"{key}", time);
        return time;
    }

    public void Cancel(string kind, object key) =>
        rows.Run("DELETE FROM agenda WHERE kind = @0 AND key = @1", kind, $"{key}");

    /// <summary>0 when nothing is planned.</summary>
    public long TimeOf(string kind, object key) =>
        rows.Value<long>("SELECT time FROM agenda WHERE kind = @0 AND key = @1", kind, $"{key}");

    public (string Kind, string Key, long Time)? Next() =>
        rows.First(
            "SELECT kind, key, time FROM agenda ORDER BY time, id LIMIT 1") is [string kind, string key, long time]
            ? (kind, key, time)
            : null;
}
