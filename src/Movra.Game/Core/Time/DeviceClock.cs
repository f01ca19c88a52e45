namespace Movra.Game;

/// <summary>Date and time of the device.</summary>
public static class DeviceClock
{
    /// <summary>The source of the time. Tests replace it.</summary>
    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime Now => Source.GetLocalNow().DateTime;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    /// <summary>How far local time is ahead of UTC.</summary>
    public static TimeSpan UtcOffset => Source.GetLocalNow().Offset;

    public static DateTime ToLocal(DateTime utc) => TimeZoneInfo.ConvertTimeFromUtc(utc, Source.LocalTimeZone);
}
