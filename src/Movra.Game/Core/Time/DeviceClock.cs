namespace Movra.Game;

/// <summary>The device's calendar clock.</summary>
public static class DeviceClock
{
    /// <summary>Where the time comes from; tests set another source.</summary>
    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime Now => Source.GetLocalNow().DateTime;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;
}
