using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Calculates when events run, from the table "calendar" and the founding of the world. The columns "first" and "hour"
/// set when an event first begins, "days" and "hours" how long it lasts, and "every" the days from one beginning to the
/// next (14 if missing). An event with "newcomer" runs once for each player, counted from his first day.
/// </summary>
internal sealed class Calendar(Transaction tx)
{
    public const long SecondsPerHour = 3600, SecondsPerDay = 24 * SecondsPerHour;

    private const long DefaultInterval = 14;

    public long FoundingTime => tx.WorldData("world").Long("founded");

    public static long DayStart(long time) => time / SecondsPerDay * SecondsPerDay;

    /// <summary>Sets the date of the founding: today, or so long ago that the given event begins now.</summary>
    public void SetFounding(string? runningEvent)
    {
        var row = runningEvent == null
            ? null
            : tx.Tables["calendar"][runningEvent]
            ?? throw new InvalidDataException($"there is no event \"{runningEvent}\"");
        tx.WorldData("world")["founded"] = (row.Long("hours") > 0 ? tx.Now : DayStart(tx.Now)) - StartOffset(row);
    }

    /// <summary>
    /// Returns the event's current period; null between two periods, or if the calendar doesn't contain the event.
    /// </summary>
    public Period? Running(string name, Player? player = null) =>
        Latest(name, player) is { } period && period.Contains(tx.Now) ? period : null;

    public IEnumerable<Period> AllRunning(Player? player = null) =>
        tx.Tables["calendar"].Select(row => Running(row.Key, player)).OfType<Period>();

    /// <summary>Returns the event's latest period that has begun; null if there is none.</summary>
    public Period? Latest(string name, Player? player = null)
    {
        if (Find(name, 1, player) is not { } first || first.Start > tx.Now)
            return null;
        return IsForNewcomers(name) ? first : Find(name, (tx.Now - first.Start) / GetInterval(name) + 1, player);
    }

    /// <summary>Returns the event's next period that hasn't begun; null if there is none.</summary>
    public Period? Next(string name, Player? player = null) =>
        Find(name, (Latest(name, player)?.Number ?? 0) + 1, player);

    public Period? Find(string name, long number, Player? player = null)
    {
        if (tx.Tables["calendar"][name] is not { } row || IsForNewcomers(name) && (player == null || number > 1))
            return null;
        var origin = IsForNewcomers(name) ? DayStart(player!.Data.Long("reg_time")) : FoundingTime;
        var start = origin + StartOffset(row) + (number - 1) * GetInterval(name);
        return new Period(
            name, number, start, start + row.Long("days") * SecondsPerDay + row.Long("hours") * SecondsPerHour);
    }

    private static long StartOffset(JsonNode? row) =>
        row.Long("first") * SecondsPerDay + row.Long("hour") * SecondsPerHour;

    private bool IsForNewcomers(string name) => tx.Tables["calendar"][name].Int("newcomer") == 1;

    private long GetInterval(string name) =>
        (tx.Tables["calendar"][name].Long("every") is > 0 and var days ? days : DefaultInterval) * SecondsPerDay;
}
