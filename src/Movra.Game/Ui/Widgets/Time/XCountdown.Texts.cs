namespace Movra.Game;

public partial class XCountdown
{
    private const int SecondsPerMinute = 60;
    private const int SecondsPerHour = 3600;
    private const int SecondsPerDay = 86400;

    /// <summary>
    /// Formats a duration and puts the given texts before and after it. If there is a format string, the result
    /// replaces its "{0}".
    /// </summary>
    public static string GetTimeString(
        MODE mode, int remainingSeconds, string? before_string, string? after_string, string? stringFormatStr = "")
    {
        var s = Math.Max(0, remainingSeconds);
        var text = $"{before_string}{ToText(mode, s)}{after_string}";
        return string.IsNullOrEmpty(stringFormatStr)
            ? text
            : stringFormatStr.Replace("{0}", text, StringComparison.Ordinal);
    }

    /// <summary>Returns the shortest mode that shows a duration completely.</summary>
    public static MODE GetModeBySeconds(int seconds) =>
        seconds < SecondsPerHour ? MODE.M_S : seconds < SecondsPerDay ? MODE.H_M_S : MODE.D_H_M_S;

    public static MODE GetModeBySeconds(DateTime startTime, DateTime endTime) =>
        GetModeBySeconds(XDateEx.GetSecondsBetween(startTime, endTime));

    /// <summary>
    /// Splits a duration into its parts. The hours are the total hours, including those of the full days.
    /// </summary>
    public static void GetTimeComponents(int seconds, out int days, out int hours, out int mins, out int secs) =>
        (days, hours, mins, secs) = (seconds / SecondsPerDay, seconds / SecondsPerHour,
            seconds % SecondsPerHour / SecondsPerMinute, seconds % SecondsPerMinute);

    /// <summary>
    /// Splits a duration into days, hours, minutes and seconds. The hours are those left after the full days.
    /// </summary>
    public static void GetDayTimeComponents(int seconds, out int days, out int hours, out int mins, out int secs)
    {
        GetTimeComponents(seconds, out days, out hours, out mins, out secs);
        hours -= days * 24;
    }

    private static string ToText(MODE mode, int seconds)
    {
        GetDayTimeComponents(seconds, out var d, out var h, out var m, out var s);
        return mode switch
        {
            MODE.D_H_M_S when d > 0 => $"{d}d {h:D2}:{m:D2}:{s:D2}",
            MODE.H_M_S or MODE.D_H_M_S => $"{seconds / SecondsPerHour:D2}:{m:D2}:{s:D2}",
            MODE.M_S => $"{m:D2}:{s:D2}",
            MODE.H_M => $"{seconds / SecondsPerHour:D2}:{m:D2}",
            MODE.S => $"{seconds:D2}",
            _ => "",
        };
    }
}
