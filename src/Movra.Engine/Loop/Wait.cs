namespace Movra.Engine;

/// <summary>An object that a coroutine yields to wait for something other than the next frame.</summary>
public sealed class Wait
{
    private readonly float _seconds;
    private readonly bool _isRealTime;
    private readonly Func<bool>? _condition;

    private Wait(WaitPhase phase, float seconds = 0, bool isRealTime = false, Func<bool>? condition = null)
    {
        Phase = phase;
        _seconds = seconds;
        _isRealTime = isRealTime;
        _condition = condition;
    }

    /// <summary>Waits until the frame has been drawn.</summary>
    public static Wait EndOfFrame { get; } = new(WaitPhase.EndOfFrame);

    public static Wait FixedStep { get; } = new(WaitPhase.FixedStep);

    internal WaitPhase Phase { get; }

    /// <summary>Waits for some seconds of game time.</summary>
    public static Wait Seconds(float seconds) => new(WaitPhase.Frame, seconds);

    public static Wait RealSeconds(float seconds) => new(WaitPhase.Frame, seconds, isRealTime: true);

    public static Wait Until(Func<bool> condition) => new(WaitPhase.Frame, condition: condition);

    internal double GetDeadline(Clock clock) => (_isRealTime ? clock.RealNow : clock.Now) + _seconds;

    internal bool IsOver(Clock clock, double deadline) =>
        _condition?.Invoke() ?? (_isRealTime ? clock.RealNow : clock.Now) >= deadline;
}
