namespace Movra.Server;

/// <summary>
/// The computer's time, except that it never goes back. If the computer's clock was ahead and is corrected, the game's
/// time stays ahead of it. Otherwise armies, construction and production would stand still until the clock had caught
/// up.
/// </summary>
/// <param name="last">The game's time when the server was last used.</param>
/// <param name="ahead">How far the game's time was ahead of the computer's clock then.</param>
internal sealed class SteadyClock(TimeProvider clock, DateTimeOffset last, TimeSpan ahead) : TimeProvider
{
    private readonly Lock _lock = new();

    public TimeSpan Ahead => ahead;

    public override long TimestampFrequency => clock.TimestampFrequency;

    public override DateTimeOffset GetUtcNow()
    {
        lock (_lock)
        {
            var now = clock.GetUtcNow();
            if (now >= last)
                ahead = TimeSpan.Zero;
            else if (now + ahead < last)
                ahead = last - now;
            last = now + ahead;
            return last;
        }
    }

    public override long GetTimestamp() => clock.GetTimestamp();

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        clock.CreateTimer(callback, state, dueTime, period);
}
