namespace Movra.Engine;

/// <summary>Counts frames, game time, real time and fixed steps.</summary>
public sealed class Clock
{
    /// <summary>
    /// The maximum of <see cref="RealDelta"/> in seconds. After a longer frame, game time falls behind real time.
    /// </summary>
    public const float MaxFrameSeconds = 1 / 3f;

    private double _timeForFixedSteps;
    private float _frameDelta;

    /// <summary>Number of the current frame, starting with 1.</summary>
    public int Frame { get; private set; }

    /// <summary>Speed of game time; 0 stops it.</summary>
    public float Scale { get; set => field = Math.Max(0, value); } = 1;

    /// <summary>Game time in seconds. Uses a double, because a float would be too imprecise after some days.</summary>
    public double Now { get; private set; }

    /// <summary>Game time since the last frame; inside a fixed step, the length of that step.</summary>
    public float Delta => IsInFixedStep ? FixedStep : _frameDelta;

    /// <summary>Real time in seconds since the start. <see cref="Scale"/> doesn't affect it.</summary>
    public double RealNow { get; private set; }

    public float RealDelta { get; private set; }

    /// <summary>Length of a fixed step in seconds of game time.</summary>
    public float FixedStep { get; set => field = Math.Max(0.001f, value); } = 0.02f;

    public bool IsInFixedStep { get; internal set; }

    /// <summary>Adds real time that passed without frames, for example while the machine slept.</summary>
    public void Skip(float realSeconds) => RealNow += realSeconds;

    internal void Advance(float realSeconds)
    {
        Frame++;
        RealNow += Math.Max(0, realSeconds);
        RealDelta = Math.Clamp(realSeconds, 0, MaxFrameSeconds);
        _frameDelta = RealDelta * Scale;
        Now += _frameDelta;
        _timeForFixedSteps += _frameDelta;
    }

    internal bool TryTakeFixedStep()
    {
        // Allows for rounding errors, so that a frame as long as a step always causes one step.
        if (_timeForFixedSteps < FixedStep - 1e-6)
            return false;
        _timeForFixedSteps -= FixedStep;
        return true;
    }
}
