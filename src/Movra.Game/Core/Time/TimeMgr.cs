namespace Movra.Game;

/// <summary>The server's clock, stored as the difference from the device's clock.</summary>
public sealed class TimeMgr : XSmartBehaviour
{
    private long m_milliDelta;
    private int m_hoursDelta;

    public static TimeMgr instance { get; private set; } = null!;

    /// <summary>The server time at which the player signed in, in unix seconds.</summary>
    [NotInTemplate]
    public int LoginTime { get; set; }

    /// <summary>The server's offset from UTC in minutes.</summary>
    [NotInTemplate]
    public int utcOffsetServer { get; set; }

    /// <summary>The server's offset from UTC in hours.</summary>
    [NotInTemplate]
    public int ServerTimeZone { get; set; }

    /// <summary>The current server time, converted to the device's time zone.</summary>
    public DateTime serverUTCTime => DeviceClock.Now.AddMilliseconds(m_milliDelta);

    private long SecondsDelta => m_milliDelta / 1000;

    public void SyncServerTime(DateTime serverTime)
    {
        m_milliDelta = (long)(serverTime - DeviceClock.Now).TotalMilliseconds;
        m_hoursDelta = (int)(m_milliDelta / 3_600_000);
    }

    /// <summary>Returns the current time in the server's time zone.</summary>
    public DateTime GetServerLocalTime() => serverUTCTime.AddMinutes(utcOffsetServer - GetClientUtcOffset());

    public int GetClientUtcOffset() => (int)DeviceClock.UtcOffset.TotalMinutes;

    /// <summary>Returns the server time in unix seconds.</summary>
    public int GetTimeStamp() =>
        (int)(Math.Round((DeviceClock.UtcNow - DateTime.UnixEpoch).TotalSeconds) + SecondsDelta);

    /// <summary>Converts a unix time of the device's clock into server time. 0 stays 0.</summary>
    public int GetTimeStamp(int time) => time == 0 ? 0 : (int)(time + SecondsDelta);

    /// <summary>Returns the server time in unix milliseconds.</summary>
    public long GetTimeStampMilli() =>
        (long)Math.Round((DeviceClock.UtcNow - DateTime.UnixEpoch).TotalMilliseconds) + m_milliDelta;

    /// <summary>Returns the server time in unix seconds, including fractions.</summary>
    public double GetTimeStampMilli2() => GetTimeStampMilli() / 1000.0;

    public DateTime UnixTimeStampToDateTime(int unixTimeStamp) => XDateEx.UnixTimeStampToDateTime(unixTimeStamp);

    public DateTime UnixTimeStampToDateTime(long unixTimeStamp) =>
        UnixTimeStampToDateTime((int)Math.Min(unixTimeStamp, int.MaxValue));

    /// <summary>Subtracts the whole hours by which the server's clock is ahead of the device's.</summary>
    public DateTime ServerHoursToLocalHours(DateTime svrTime) => svrTime.AddHours(-m_hoursDelta);

    /// <summary>Formats a unix time as a date in the server's time zone.</summary>
    public string GetServerDateString(long seconds, string format) =>
        ServerDate(seconds).ToString(format, CultureInfo.InvariantCulture);

    /// <summary>Returns the number of days between two dates and times, rounded.</summary>
    public int GetPassedCalenderDays(DateTime t1, DateTime t2) =>
        (int)Math.Round(Math.Min((t1 - t2).Duration().TotalDays, int.MaxValue));

    public int GetPassedCalenderDaysAfterLogin() =>
        GetPassedCalenderDays(UnixTimeStampToDateTime(LoginTime), serverUTCTime);

    /// <summary>Returns how many midnights lie between two unix times, in the server's time zone.</summary>
    public int GetPassedServerDays(long t1, long t2) => Math.Abs((ServerDate(t1).Date - ServerDate(t2).Date).Days);

    protected override void OnCreated() => instance = this;

    private DateTime ServerDate(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds + ServerTimeZone * 3600L);
}
