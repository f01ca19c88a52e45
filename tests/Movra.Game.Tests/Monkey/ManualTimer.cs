using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Monkey;

/// <summary>
/// A clock that a test sets by hand, with a single timer that fires only when the test calls <see cref="FireIfDue"/>.
/// </summary>
internal sealed class ManualTimer : ManualClock, ITimer
{
    private Action? _callback;
    private DateTimeOffset _dueTime;

    /// <summary>Returns the manual time, so that measured durations don't depend on the machine's speed.</summary>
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
        _dueTime = dueTime == Timeout.InfiniteTimeSpan ? DateTimeOffset.MaxValue : UtcNow + dueTime;
        return true;
    }

    public bool FireIfDue()
    {
        if (UtcNow < _dueTime)
            return false;
        _callback?.Invoke();
        return true;
    }

    public ValueTask DisposeAsync() => ValueTask.CompletedTask;
}
