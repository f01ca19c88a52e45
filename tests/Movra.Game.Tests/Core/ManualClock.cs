namespace Movra.Game.Tests.Core;

/// <summary>A clock that tests set and advance. It replaces the device's clock until it is disposed of.</summary>
internal class ManualClock : TimeProvider, IDisposable
{
    public ManualClock() => DeviceClock.Source = this;

    public DateTimeOffset UtcNow { get; set; } = DateTimeOffset.FromUnixTimeSeconds(1_700_000_000);

    public override TimeZoneInfo LocalTimeZone { get; } = TimeZoneInfo.CreateCustomTimeZone("test",
        TimeSpan.FromHours(2), "test", "test");

    public override DateTimeOffset GetUtcNow() => UtcNow;

    public void Advance(double seconds) => UtcNow = UtcNow.AddSeconds(seconds);

    public void Dispose() => DeviceClock.Source = System;
}
