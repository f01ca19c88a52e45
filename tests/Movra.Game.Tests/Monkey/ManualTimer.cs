using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Monkey;

/// <summary>
/// A manual clock with a single timer. The timer only fires when a test calls <see cref="FireIfDue"/>.
/// </summary>
internal sealed class ManualTimer : ManualClock, ITimer
{
    private Action? _callback;
    private DateTimeOffset _due;

    /// <summary>Returns the manual time, so that the measured duration of any work is 0.</summary>
    public override long GetTimestamp() => UtcNow.Ticks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        _callback = () => callback(state);
        Change(dueTime, period);
        return this;
    }

    public bool Change(TimeSpan dueTime, TimeSpan period)
    {
        _due = dueTime == Timeout.InfiniteTimeSpan ? DateTimeOffset.MaxValue : UtcNow + dueTime;
        return true;
    }

    public bool FireIfDue()
    {
        if (UtcNow < _due)
            return false;
        _callback?.Invoke();
        return true;
    }

    public ValueTask DisposeAsync() => ValueTask.CompletedTask;
}
