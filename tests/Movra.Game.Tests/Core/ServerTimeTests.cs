/*
 * Checks server time, date texts and named timers against a clock that the tests control. TimeMgr
 * adds the measured difference to the device's time, and TimerMgr decides from the time whether a
 * timer is due. Advance moves the clock first and then runs the host, because timers are only
 * looked at while frames run.
 */
namespace Movra.Game.Tests.Core;

public sealed class ServerTimeTests : HostTest
{
    /// <summary>
    /// Field initializers run before the base constructor, so the host already starts with this
    /// clock.
    /// </summary>
    private readonly ManualClock _deviceClock = new();
    private readonly TimeMgr _time;
    private readonly TimerMgr _timers;

    public ServerTimeTests()
    {
        var root = new SceneObject("root");
        _time = root.AddComponent<TimeMgr>();
        _timers = root.AddComponent<TimerMgr>();
    }

    public override void Dispose()
    {
        // The host shuts down first, while the manual clock is still in place.
        base.Dispose();
        _deviceClock.Dispose();
    }

    [Theory]
    [InlineData(90)]
    [InlineData(-1800)]
    public void Server_time_is_the_device_time_plus_the_measured_difference(int offset)
    {
        var serverTimestamp = (int)_deviceClock.UtcNow.ToUnixTimeSeconds() + offset;
        _time.SyncServerTime(XDateEx.UnixTimeStampToDateTime(serverTimestamp));

        Assert.Equal(serverTimestamp, _time.GetTimeStamp());
        Assert.Equal(serverTimestamp * 1000L, _time.GetTimeStampMilli());
        Assert.Equal(1000 + offset, _time.GetTimeStamp(1000));
        // Zero stands for "no time" and is not shifted.
        Assert.Equal(0, _time.GetTimeStamp(0));
        Assert.Equal(XDateEx.UnixTimeStampToDateTime(serverTimestamp), _time.serverUTCTime);

        // This offset is in minutes, so 480 is 8 hours, whereas ServerTimeZone below takes hours.
        _time.utcOffsetServer = 480;
        Assert.Equal(DateTime.UnixEpoch.AddSeconds(serverTimestamp).AddHours(8), _time.GetServerLocalTime());
    }

    [Fact]
    public void Dates_change_at_the_servers_midnight()
    {
        _time.ServerTimeZone = 8;

        // 57600 s is 16:00 UTC and thus midnight at UTC+8, where 2 January begins. The device's
        // zone, UTC+2, would still give 1 January.
        Assert.Equal("19700102", _time.GetServerDateString(57600, "yyyyMMdd"));
        Assert.Equal(1, _time.GetPassedServerDays(57660, 57540));
        Assert.Equal(0, _time.GetPassedServerDays(57660, 57600));
    }

    [Theory]
    [InlineData(12, 0)]
    [InlineData(13, 1)]
    [InlineData(36, 2)]
    public void Passed_days_are_rounded(int hours, int days) =>
        Assert.Equal(days, _time.GetPassedCalenderDays(DateTime.UnixEpoch.AddHours(hours), DateTime.UnixEpoch));

    [Theory]
    [InlineData(59, "0 min ago")]
    [InlineData(3600, "60 min ago")]
    [InlineData(3601, "1 h 0 min ago")]
    [InlineData(86400, "24 h 0 min ago")]
    [InlineData(86401, "1 d ago")]
    [InlineData(20 * 86400, "14 d ago")]
    public void Elapsed_time_is_shown_in_words(int seconds, string expectedText)
    {
        new SceneObject("tables").AddComponent<ConfigManager>();
        LocalizationMgr.instance.LoadDictionary("English");

        Assert.Equal(expectedText, XDateEx.ToDateSpace(_time.GetTimeStamp() - seconds));
    }

    [Fact]
    public void Timer_that_is_set_twice_fires_once_with_its_latest_settings()
    {
        var fired = new List<string>();
        _timers.SetDelayTimer(_time, "Forging", 5, () => fired.Add("old"));
        Assert.Equal(_time.GetTimeStamp() + 10, _timers.SetDelayTimer(_time, "Forging", 10, () =>
        {
            fired.Add("new");
            // Sets the timer again under its own name from inside its callback, which must work
            // although it is just being fired. It is due 10 s later and throws; the single log
            // entry shows that a failed timer is not repeated.
            _timers.SetDelayTimer(_time, "Forging", 10, () => throw new InvalidOperationException("again"));
        }));
        Advance(9);
        Assert.Empty(fired);
        Advance(1);
        Advance(1);
        Assert.Equal(["new"], fired);

        Advance(10);
        Advance(10);
        Assert.Single(Logged, line => line.Text.Contains("again"));
    }

    [Fact]
    public void Timer_does_not_fire_if_it_is_cancelled_or_its_owner_was_hidden()
    {
        var owner = new SceneObject("owner").AddComponent<Owner>();
        StdCallbackFunc fail = () => throw new InvalidOperationException();
        _timers.SetDelayTimer(owner, "hidden", 10, fail);
        _timers.SetDelayTimer(_time, "removed", 10, fail);
        _timers.SetDelayTimer(_time, "refused", 10, fail);
        Advance(1);
        owner.Object.SetActive(false);
        _timers.RemoveTimer("removed");
        // A delay of 0 is refused with 0, and the timer already set under that name is cancelled
        // as well.
        Assert.Equal(0, _timers.SetDelayTimer(_time, "refused", 0, fail));
        Assert.False(_timers.SetEndTimeTimer(owner, "inactive", _time.GetTimeStamp() + 10, fail));
        // The owner must still be hidden while the timers are checked. That drops its timer for
        // good, even though the owner is visible again before the 10 s are over.
        Advance(1);
        owner.Object.SetActive(true);
        Advance(20);

        // A callback that ran would have thrown and left a log entry.
        Assert.Empty(Logged);
    }

    private void Advance(double seconds)
    {
        _deviceClock.Advance(seconds);
        Host.Run(0.6f);
    }

    private sealed class Owner : Component;
}
