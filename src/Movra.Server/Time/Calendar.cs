using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// When events run, worked out from the table "calendar" and the world's founding. A row first opens on the day "first"
/// (at "hour"), lasts "days" (and "hours") and comes again "every" so many days, usually 14. With "newcomer" it runs
/// once, from a player's first day.
/// </summary>
internal sealed class Calendar(Turn turn)
{
    public const long Hour = 3600, Day = 24 * Hour;

    private const long Cycle = 14;

    public long Founded => turn.Fact("world").Number("founded");

    public static long DayStart(long time) => time / Day * Day;

    /// <summary>Dates the founding: today, or so long ago that the named row begins now.</summary>
    public void Begin(string? during)
    {
        var row = during == null
            ? null
            : turn.Tables["calendar"][during] ?? throw new InvalidDataException($"there is no event \"{during}\"");
        turn.Fact("world")["founded"] = (row.Number("hours") > 0 ? turn.Now : DayStart(turn.Now)) - Offset(row);
    }

    /// <summary>The run that is under way; null between two, and for a name that the calendar doesn't have.</summary>
    public Period? Running(string name, Player? player = null) =>
        Latest(name, player) is { } run && run.Holds(turn.Now) ? run : null;

    public IEnumerable<Period> AllRunning(Player? player = null) =>
        turn.Tables["calendar"].Select(row => Running(row.Key, player)).OfType<Period>();

    /// <summary>The run that began last; null before the first.</summary>
    public Period? Latest(string name, Player? player = null)
    {
        if (Run(name, 1, player) is not { } first || first.Start > turn.Now)
            return null;
        return IsForNewcomers(name) ? first : Run(name, (turn.Now - first.Start) / Every(name) + 1, player);
    }

    /// <summary>The next run that hasn't begun; null when none will.</summary>
    public Period? Next(string name, Player? player = null) =>
        Run(name, (Latest(name, player)?.Number ?? 0) + 1, player);

    public Period? Run(string name, long number, Player? player = null)
    {
        if (turn.Tables["calendar"][name] is not { } row || IsForNewcomers(name) && (player == null || number > 1))
            return null;
        var from = IsForNewcomers(name) ? DayStart(player!.Data.Number("reg_time")) : Founded;
        var start = from + Offset(row) + (number - 1) * Every(name);
        return new Period(name, number, start, start + row.Number("days") * Day + row.Number("hours") * Hour);
    }

    private static long Offset(JsonNode? row) => row.Number("first") * Day + row.Number("hour") * Hour;

    private bool IsForNewcomers(string name) => turn.Tables["calendar"][name].Int("newcomer") == 1;

    private long Every(string name) =>
        (turn.Tables["calendar"][name].Number("every") is > 0 and var days ? days : Cycle) * Day;
}
