namespace Movra.Engine;

/// <summary>The host's clocks: frames, scaled game time, real time and fixed steps.</summary>
public sealed class Clock
{
    /// <summary>A hitch longer than this is not made up for.</summary>
    public const float MaxFrameSeconds = 1 / 3f;

    private double _fixedLag;
    private float _frameDelta;

    /// <summary>The number of the frame that runs, from 1 on.</summary>
    public int Frame { get; private set; }

    /// <summary>How fast game time runs; 0 stops it.</summary>
    public float Scale { get; set => field = Math.Max(0, value); } = 1;

    /// <summary>Game time in seconds. In a game that is open for days a float would jump.</summary>
    public double Now { get; private set; }

    /// <summary>Game time since the last frame; inside a fixed step, the length of that step.</summary>
    public float Delta => InFixedStep ? FixedStep : _frameDelta;

    /// <summary>Seconds since the start, whatever the scale.</summary>
    public double RealNow { get; private set; }

    public float RealDelta { get; private set; }

    /// <summary>The length of a fixed step in game time.</summary>
    public float FixedStep { get; set => field = Math.Max(0.001f, value); } = 0.02f;

    public bool InFixedStep { get; internal set; }

    /// <summary>Real time that passed without frames, as while the machine slept.</summary>
    public void Skip(float realSeconds) => RealNow += realSeconds;

    internal void Advance(float realSeconds)
    {
        Frame++;
        RealNow += Math.Max(0, realSeconds);
        RealDelta = Math.Clamp(realSeconds, 0, MaxFrameSeconds);
        _frameDelta = RealDelta * Scale;
        Now += _frameDelta;
        _fixedLag += _frameDelta;
    }

    internal bool TakeFixedStep()
    {
        // A hair of tolerance, so that frames as long as a step give one step each.
        if (_fixedLag < FixedStep - 1e-6)
            return false;
        _fixedLag -= FixedStep;
        return true;
    }
}
