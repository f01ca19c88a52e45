using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Monkey;

/// <summary>A manual clock whose one timer goes by it as well, and rings only when it is told to look.</summary>
internal sealed class ManualTimer : ManualClock, ITimer
{
    private Action? _ring;
    private DateTimeOffset _due;

    /// <summary>Work that is measured takes no time.</summary>
    public override long GetTimestamp() => UtcNow.Ticks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        _ring = () => callback(state);
        Change(dueTime, period);
        return this;
    }

    public bool Change(TimeSpan dueTime, TimeSpan period)
    {
        _due = dueTime == Timeout.InfiniteTimeSpan ? DateTimeOffset.MaxValue : UtcNow + dueTime;
        return true;
    }

    public bool RingIfDue()
    {
        if (UtcNow < _due)
            return false;
        _ring?.Invoke();
        return true;
    }

    public ValueTask DisposeAsync() => ValueTask.CompletedTask;
}
