using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;

namespace Movra.Engine.Particles;

/// <summary>
/// Emits many small moving images (particles), for effects such as smoke, sparks or water. They fly off along the
/// object's up axis. The effect also runs without a window, because other code may wait for its end.
/// </summary>
[TemplateKind("particles")]
public sealed partial class ParticleSystem : QuadRenderer
{
    private float _pendingParticles;
    private bool _isEmitting;
    private bool _isNewPeriod;

    /// <summary>The number of particles emitted per second.</summary>
    public float Rate { get; set; } = 10;

    /// <summary>
    /// The number of extra particles emitted at once at the start of each period of <see cref="Duration"/> seconds.
    /// </summary>
    public int Burst { get; set; }

    /// <summary>
    /// The length of an emission period in seconds. If <see cref="IsLoop"/> is false, emission ends after one period.
    /// </summary>
    public float Duration { get; set => field = Math.Max(0.01f, value); } = 5;

    public bool IsLoop { get; set; } = true;

    public bool PlaysOnStart { get; set; } = true;

    /// <summary>
    /// The minimum and maximum lifetime of a particle in seconds. Speed, size and spin are also ranges.
    /// </summary>
    public Vector2 Life { get; set; } = new(1, 1);

    public Vector2 Speed { get; set; } = new(1, 1);

    public Vector2 Size { get; set; } = new(0.2f, 0.2f);

    /// <summary>The minimum and maximum speed of rotation, in degrees per second.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>The largest angle between a particle's initial direction and the up axis, in degrees.</summary>
    public float Spread { get; set; } = 15;

    /// <summary>The size of the box around the object in which particles appear.</summary>
    public Vector3 Area { get; set; }

    /// <summary>The acceleration of the particles, in units per second squared.</summary>
    public Vector3 Force { get; set; }

    /// <summary>How quickly particles slow down. Their speed is multiplied by e^-Drag every second.</summary>
    public float Drag { get; set; }

    public Color StartColor { get; set; } = Color.White;

    /// <summary>The colour of a particle over its lifetime. It is multiplied by <see cref="StartColor"/>.</summary>
    public Gradient? Colors { get; set; }

    /// <summary>The size of a particle over its lifetime, as a factor of its initial size.</summary>
    public Curve? Sizes { get; set; }

    /// <summary>Whether particles move along with the object.</summary>
    public bool IsLocal { get; set; }

    /// <summary>The picture of a particle. Without one, particles are soft white dots.</summary>
    public Texture? Texture { get; set; }

    /// <summary>Whether particles glow: their colours are added to those behind them.</summary>
    public bool IsBright { get; set; }

    /// <summary>The maximum number of particles at a time.</summary>
    public int Most { get; set; } = 200;

    public bool IsPaused { get; private set; }

    /// <summary>Whether the effect is emitting or still has particles.</summary>
    public bool IsAlive => _isEmitting || _count > 0;

    public bool IsPlaying => _isEmitting && !IsPaused;

    /// <summary>How many seconds the effect has been emitting particles since it was last started.</summary>
    [NotInTemplate]
    public float Time { get; private set; }

    public int Count => _count;

    /// <summary>Resumes the effect after a pause, or starts it if it isn't running.</summary>
    public void Play()
    {
        IsPaused = false;
        if (_isEmitting)
            return;
        // Postpones the first burst to the next step, because an effect is often positioned only after it was created.
        _isEmitting = true;
        _isNewPeriod = true;
        Time = 0;
        _pendingParticles = 0;
    }

    public void Pause() => IsPaused = true;

    /// <summary>Stops emitting. Existing particles stay until the end of their lifetime.</summary>
    public void Stop() => (_isEmitting, IsPaused) = (false, false);

    /// <summary>Removes all particles immediately.</summary>
    public void Clear() => _count = 0;

    public void Restart()
    {
        Stop();
        Clear();
        Play();
    }

    /// <summary>Immediately advances the effect by the given number of seconds, and then pauses it.</summary>
    public void Simulate(float seconds, bool restart = true)
    {
        if (restart)
            Restart();
        IsPaused = false;
        for (var remaining = seconds; remaining > 0; remaining -= 0.05f)
            Step(Math.Min(remaining, 0.05f));
        IsPaused = true;
    }

    public void Emit(int count)
    {
        for (var i = 0; i < count && _count < Most; i++)
            AddParticle();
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
        MoveParticles(seconds);
        if (!_isEmitting)
            return;
        if (_isNewPeriod)
            Emit(Burst);
        _isNewPeriod = (int)((Time + seconds) / Duration) > (int)(Time / Duration);
        Time += seconds;
        if (_isNewPeriod && !IsLoop)
        {
            _isEmitting = false;
            return;
        }
        _pendingParticles += Rate * seconds;
        var count = (int)_pendingParticles;
        _pendingParticles -= count;
        Emit(count);
    }
}
