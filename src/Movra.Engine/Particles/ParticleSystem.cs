using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;

namespace Movra.Engine.Particles;

/// <summary>
/// Many small pictures that are born, move and fade: smoke, sparks, water. They leave the object along its up axis. It
/// runs on game time, also without a window, so that "has it stopped" has the same answer there.
/// </summary>
[TemplateKind("particles")]
public sealed partial class ParticleSystem : QuadRenderer
{
    private float _debt;
    private bool _isEmitting;
    private bool _isNewRound;

    /// <summary>Particles a second.</summary>
    public float Rate { get; set; } = 10;

    /// <summary>Particles at once when it begins, and at each new round.</summary>
    public int Burst { get; set; }

    /// <summary>The seconds for which it emits in one round.</summary>
    public float Duration { get; set => field = Math.Max(0.01f, value); } = 5;

    public bool IsLoop { get; set; } = true;

    public bool PlaysOnStart { get; set; } = true;

    /// <summary>The shortest and longest life in seconds; so for the other pairs.</summary>
    public Vector2 Life { get; set; } = new(1, 1);

    public Vector2 Speed { get; set; } = new(1, 1);

    public Vector2 Size { get; set; } = new(0.2f, 0.2f);

    /// <summary>Degrees a second.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>How far the directions spread from the up axis, in degrees.</summary>
    public float Spread { get; set; } = 15;

    /// <summary>The size of the box in which they are born.</summary>
    public Vector3 Area { get; set; }

    /// <summary>What pulls them, in units a second for each second.</summary>
    public Vector3 Force { get; set; }

    /// <summary>The part of their speed that they lose in a second.</summary>
    public float Drag { get; set; }

    public Color StartColor { get; set; } = Color.White;

    /// <summary>Multiplies the colour over each one's life.</summary>
    public Gradient? Colors { get; set; }

    /// <summary>Multiplies the size over each one's life.</summary>
    public Curve? Sizes { get; set; }

    /// <summary>They move along with the object.</summary>
    public bool IsLocal { get; set; }

    /// <summary>The picture; a soft dot without one.</summary>
    public Texture? Texture { get; set; }

    /// <summary>They shine: their colours add to what is behind them.</summary>
    public bool IsBright { get; set; }

    public int Most { get; set; } = 200;

    public bool IsPaused { get; private set; }

    /// <summary>True while it emits or any particle lives.</summary>
    public bool IsAlive => _isEmitting || _count > 0;

    public bool IsPlaying => _isEmitting && !IsPaused;

    /// <summary>Seconds since it began.</summary>
    [NotInTemplate]
    public float Time { get; private set; }

    public int Count => _count;

    /// <summary>Goes on after a pause, or begins when it doesn't run.</summary>
    public void Play()
    {
        IsPaused = false;
        if (_isEmitting)
            return;
        // The burst waits for the first step: an effect is often put in its place after it was made.
        _isEmitting = true;
        _isNewRound = true;
        Time = 0;
        _debt = 0;
    }

    public void Pause() => IsPaused = true;

    /// <summary>Emits no more; what lives fades out by itself.</summary>
    public void Stop() => (_isEmitting, IsPaused) = (false, false);

    /// <summary>Removes all particles at once.</summary>
    public void Clear() => _count = 0;

    public void Restart()
    {
        Stop();
        Clear();
        Play();
    }

    /// <summary>Brings it to where it is after some seconds, at once; it is paused then.</summary>
    public void Simulate(float seconds, bool restart = true)
    {
        if (restart)
            Restart();
        IsPaused = false;
        for (var left = seconds; left > 0; left -= 0.05f)
            Step(Math.Min(left, 0.05f));
        IsPaused = true;
    }

    public void Emit(int count)
    {
        for (var i = 0; i < count && _count < Most; i++)
            Add();
    }

    protected override string DefaultShader => IsBright ? "Particles/Additive" : base.DefaultShader;

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        OnParentChanged();
        if (PlaysOnStart)
            Play();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Stop();
        Clear();
    }

    protected internal override void OnFrame()
    {
        if (!IsPaused && IsAlive)
            Step(Engine.Time.Delta);
    }

    private void Step(float seconds)
    {
        Move(seconds);
        if (!_isEmitting)
            return;
        if (_isNewRound)
            Emit(Burst);
        _isNewRound = (int)((Time + seconds) / Duration) > (int)(Time / Duration);
        Time += seconds;
        if (_isNewRound && !IsLoop)
        {
            _isEmitting = false;
            return;
        }
        _debt += Rate * seconds;
        var due = (int)_debt;
        _debt -= due;
        Emit(due);
    }
}
