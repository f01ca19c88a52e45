namespace Movra.Server;

/// <summary>
/// The computer's time, except that it never goes back. If the computer's clock was ahead and is corrected, the game's
/// time stays ahead. Otherwise armies, construction and production would stand still until the clock had caught up.
/// </summary>
/// <param name="lastTime">The game's time when the server was last used.</param>
/// <param name="ahead">How far the game's time was ahead of the computer's clock then.</param>
internal sealed class MonotonicClock(TimeProvider clock, DateTimeOffset lastTime, TimeSpan ahead) : TimeProvider
{
    private readonly Lock _lock = new();

    public TimeSpan Ahead => ahead;

    public override long TimestampFrequency => clock.TimestampFrequency;

    public override DateTimeOffset GetUtcNow()
    {
        lock (_lock)
        {
            var now = clock.GetUtcNow();
            if (now >= lastTime)
                ahead = TimeSpan.Zero;
            else if (now + ahead < lastTime)
                ahead = lastTime - now;
            lastTime = now + ahead;
            return lastTime;
        }
    }

    public override long GetTimestamp() => clock.GetTimestamp();

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        clock.CreateTimer(callback, state, dueTime, period);
}
