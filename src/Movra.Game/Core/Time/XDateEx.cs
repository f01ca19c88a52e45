namespace Movra.Game;

public static class XDateEx
{
    /// <summary>The whole seconds between two moments.</summary>
    public static int GetSecondsBetween(DateTime d1, DateTime d2) => (int)Math.Abs(Math.Floor((d2 - d1).TotalSeconds));

    /// <summary>1 for Monday to 7 for Sunday.</summary>
    public static int GetWeekDay(DateTime dt) => dt.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)dt.DayOfWeek;

    /// <summary>A time of the server's present day.</summary>
    public static DateTime GetSpecifiedHourTime(int hour, int min) => TimeMgr.instance.serverUTCTime.Date.AddHours(hour).AddMinutes(min);

    /// <summary>A unix time in the device's local time.</summary>
    public static DateTime UnixTimeStampToDateTime(int unixTimeStamp) => DeviceClock.ToLocal(DateTime.UnixEpoch.AddSeconds(unixTimeStamp));
}
