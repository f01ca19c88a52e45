namespace Movra.Server;

/// <summary>
/// The machine's time, which never goes back here. When that clock was ahead and is put right, the world stays as far
/// ahead of it: else armies, buildings and stores would stand still until it has caught up.
/// </summary>
/// <param name="last">Where the world stopped.</param>
/// <param name="ahead">How far it was ahead then.</param>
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
