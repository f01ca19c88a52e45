namespace Movra.Game;

/// <summary>Generates short ids that are unique while the program runs.</summary>
public static class LocalUIDGenerator
{
    private static readonly DateTime s_start_time = new(2014, 1, 1);
    private static int s_second_sn;
    private static int s_last_second = CurrentSecond();

    /// <summary>
    /// Returns an id such as "c-123456-0": the seconds since a fixed date, and a counter within that second.
    /// </summary>
    public static string NextUID()
    {
        // If the clock was set back, continues counting within the last second, so that no id is repeated.
        var second = Math.Max(CurrentSecond(), s_last_second);
        s_second_sn = second == s_last_second ? s_second_sn + 1 : 0;
        s_last_second = second;
        return $"c-{s_last_second}-{s_second_sn}";
    }

    private static int CurrentSecond() => (int)(DeviceClock.Now - s_start_time).TotalSeconds;
}
