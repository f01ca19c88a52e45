namespace Movra.Game;

/// <summary>The device's calendar clock.</summary>
public static class DeviceClock
{
    /// <summary>Where the time comes from; tests set another source.</summary>
    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime Now => Source.GetLocalNow().DateTime;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    /// <summary>How far local time is ahead of UTC.</summary>
    public static TimeSpan UtcOffset => Source.GetLocalNow().Offset;

    public static DateTime ToLocal(DateTime utc) => TimeZoneInfo.ConvertTimeFromUtc(utc, Source.LocalTimeZone);
}
