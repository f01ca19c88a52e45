namespace Movra.Server;

/// <summary>
/// One occurrence of an event, from <paramref name="Start"/> until just before <paramref name="End"/>.
/// </summary>
/// <param name="Number">The number of the period; the event's first one is 1.</param>
internal readonly record struct Period(string Name, long Number, long Start, long End)
{
    /// <summary>Identifies the period in tallies, rankings and the player's data.</summary>
    public string Id => $"{Name}#{Number}";

    /// <summary>Splits an id into the event's name and the period's number.</summary>
    public static (string Name, long Number) Parse(string id) =>
        (id[..id.LastIndexOf('#')], long.Parse(id[(id.LastIndexOf('#') + 1)..]));

    public bool Contains(long time) => time >= Start && time < End;

    /// <summary>Returns which day of the period a time belongs to; the first is 1.</summary>
    public int DayAt(long time) => (int)((time - Start) / Calendar.SecondsPerDay) + 1;
}
