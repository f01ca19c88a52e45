namespace Movra.Game;

/// <summary>The server's clock, kept as its difference from the device's.</summary>
public sealed class TimeMgr : XSmartBehaviour
{
    private long m_milliDelta;
    private int m_hoursDelta;

    public static TimeMgr instance { get; private set; } = null!;

    /// <summary>When the player signed in, in server seconds.</summary>
    [NotInTemplate]
    public int LoginTime { get; set; }

    /// <summary>The server's offset from UTC in minutes.</summary>
    [NotInTemplate]
    public int utcOffsetServer { get; set; }

    /// <summary>The server's offset from UTC in hours.</summary>
    [NotInTemplate]
    public int ServerTimeZone { get; set; }

    /// <summary>The server's present moment in the device's local time.</summary>
    public DateTime serverUTCTime => DeviceClock.Now.AddMilliseconds(m_milliDelta);

    private long SecondsDelta => m_milliDelta / 1000;

    public void SyncServerTime(DateTime serverTime)
    {
        m_milliDelta = (long)(serverTime - DeviceClock.Now).TotalMilliseconds;
        m_hoursDelta = (int)(m_milliDelta / 3_600_000);
    }

    /// <summary>What a clock in the server's time zone shows.</summary>
    public DateTime GetServerLocalTime() => serverUTCTime.AddMinutes(utcOffsetServer - GetClientUtcOffset());

    public int GetClientUtcOffset() => (int)DeviceClock.UtcOffset.TotalMinutes;

    /// <summary>Server time in unix seconds.</summary>
    public int GetTimeStamp() =>
        (int)(Math.Round((DeviceClock.UtcNow - DateTime.UnixEpoch).TotalSeconds) + SecondsDelta);

    /// <summary>Turns a unix time of the device into one of the server; 0 stays 0.</summary>
    public int GetTimeStamp(int time) => time == 0 ? 0 : (int)(time + SecondsDelta);

    /// <summary>Server time in unix milliseconds.</summary>
    public long GetTimeStampMilli() =>
        (long)Math.Round((DeviceClock.UtcNow - DateTime.UnixEpoch).TotalMilliseconds) + m_milliDelta;

    /// <summary>Server time in unix seconds with their fraction.</summary>
    public double GetTimeStampMilli2() => GetTimeStampMilli() / 1000.0;

    public DateTime UnixTimeStampToDateTime(int unixTimeStamp) => XDateEx.UnixTimeStampToDateTime(unixTimeStamp);

    public DateTime UnixTimeStampToDateTime(long unixTimeStamp) =>
        UnixTimeStampToDateTime((int)Math.Min(unixTimeStamp, int.MaxValue));

    public DateTime ServerHoursToLocalHours(DateTime svrTime) => svrTime.AddHours(-m_hoursDelta);

    /// <summary>A unix time as a date in the server's time zone.</summary>
    public string GetServerDateString(long seconds, string format) =>
        ServerDate(seconds).ToString(format, CultureInfo.InvariantCulture);

    /// <summary>The days between two moments, rounded.</summary>
    public int GetPassedCalenderDays(DateTime t1, DateTime t2) =>
        (int)Math.Round(Math.Min((t1 - t2).Duration().TotalDays, int.MaxValue));

    public int GetPassedCalenderDaysAfterLogin() =>
        GetPassedCalenderDays(UnixTimeStampToDateTime(LoginTime), serverUTCTime);

    /// <summary>How many midnights at the server lie between two unix times.</summary>
    public int GetPassedServerDays(long t1, long t2) => Math.Abs((ServerDate(t1).Date - ServerDate(t2).Date).Days);

    protected override void OnCreated() => instance = this;

    private DateTime ServerDate(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds + ServerTimeZone * 3600L);
}
