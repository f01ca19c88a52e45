namespace Movra.Server;

/// <summary>
/// One run of a row of the calendar, from <paramref name="Start"/> until before <paramref name="End"/>.
/// </summary>
/// <param name="Number">1 for its first run.</param>
internal readonly record struct Period(string Name, long Number, long Start, long End)
{
    /// <summary>Names it in tallies, boards and the player's data.</summary>
    public string Id => $"{Name}#{Number}";

    /// <summary>The name and the number in an id.</summary>
    public static (string Name, long Number) Parse(string id) =>
        (id[..id.LastIndexOf('#')], long.Parse(id[(id.LastIndexOf('#') + 1)..]));

    public bool Contains(long time) => time >= Start && time < End;

    /// <summary>1 on its first day.</summary>
    public int DayAt(long time) => (int)((time - Start) / Calendar.Day) + 1;
}
