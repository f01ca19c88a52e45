namespace Movra.Game;

/// <summary>Makes short ids that are unique within a run.</summary>
public static class LocalUIDGenerator
{
    private static readonly DateTime s_start_time = new(2014, 1, 1);
    private static int s_second_sn;
    private static int s_last_second = CurrentSecond();

    /// <summary>"c-", the seconds since a fixed start, "-" and a counter within that second.</summary>
    public static string NextUID()
    {
        // A clock that was set back must not bring back ids that are in use: it counts on within the last second.
        var second = Math.Max(CurrentSecond(), s_last_second);
        s_second_sn = second == s_last_second ? s_second_sn + 1 : 0;
        s_last_second = second;
        return $"c-{s_last_second}-{s_second_sn}";
    }

    private static int CurrentSecond() => (int)(DeviceClock.Now - s_start_time).TotalSeconds;
}
