namespace Movra.Game;

public static class XDateEx
{
    private const int SecondsPerDay = 86400;
    private const int SecondsPerHour = 3600;

    /// <summary>Returns the whole seconds between two dates and times.</summary>
    public static int GetSecondsBetween(DateTime d1, DateTime d2) => (int)Math.Abs(Math.Floor((d2 - d1).TotalSeconds));

    /// <summary>Returns 1 for Monday to 7 for Sunday.</summary>
    public static int GetWeekDay(DateTime dt) => dt.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)dt.DayOfWeek;

    /// <summary>Returns the short name of the weekday in the player's language, such as "Mon".</summary>
    public static string GetWeekSortDay(DateTime dt) => Localization.Get("word_week_" + GetWeekDay(dt));

    /// <summary>Returns the given time of day on the server's current date, in the device's time zone.</summary>
    public static DateTime GetSpecifiedHourTime(int hour, int min) =>
        TimeMgr.instance.serverUTCTime.Date.AddHours(hour).AddMinutes(min);

    /// <summary>Converts a unix time to the device's local time.</summary>
    public static DateTime UnixTimeStampToDateTime(int unixTimeStamp) =>
        DeviceClock.ToLocal(DateTime.UnixEpoch.AddSeconds(unixTimeStamp));

    /// <summary>Describes in words how long ago a server time was. The maximum is 14 days.</summary>
    public static string ToDateSpace(int value)
    {
        var elapsed = TimeMgr.instance.GetTimeStamp() - value;
        return elapsed switch
        {
            > SecondsPerDay => Format("word_timeTips3", Math.Min(elapsed / SecondsPerDay, 14)),
            > SecondsPerHour => Format("word_timeTips2", elapsed / SecondsPerHour, elapsed / 60 % 60),
            _ => Format("word_timeTips1", elapsed / 60),
        };

        static string Format(string key, params object[] numbers) =>
            string.Format(CultureInfo.InvariantCulture, Localization.Get(key), numbers);
    }
}
