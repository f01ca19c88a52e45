namespace Movra.Engine.Tweens;

/// <summary>
/// A movement of one value over time. It runs by itself from this frame on; the calls that shape it (<see cref="Ease(Easing)"/>,
/// <see cref="Delay"/>, ...) belong right behind the one that makes it. A step routine waits for it by yielding it. It
/// ends when its object is destroyed.
/// </summary>
public abstract partial class Tween : IOperation
{
    /// <summary>
    /// A frame that makes what starts to move is long; counted whole it would swallow a short movement.
    /// </summary>
    internal const float MaxFirstStep = 1 / 60f;

    private readonly float _duration;
    private float _delay;
    private float _elapsed;
    private int _passes = 1;
    private bool _pingPong;
    private Easing _easing = Easing.OutQuad;
    private Curve? _curve;
    private Action? _completed;
    private SceneObject? _receiver;
    private string? _method;
    private object? _argument;
    private int _steps;

    protected Tween(SceneObject? target, float duration)
    {
        Target = target;
        _duration = Math.Max(0, duration);
        TweenRunner.Current.Add(this);
    }

    /// <summary>The object that it moves, if it moves one.</summary>
    public SceneObject? Target { get; }

    public string Name { get; private set; } = "";

    /// <summary>Stepped by <see cref="TweenRunner.StepManual"/> instead of by frames.</summary>
    public bool IsManual { get; private set; }

    public bool IsPaused { get; set; }

    /// <summary>True once it has arrived or was stopped.</summary>
    public bool IsDone { get; private set; }

    /// <summary>True once it has left its delay behind and until it is done.</summary>
    public bool IsRunning { get; private set; }

    internal bool InRealTime { get; private set; }

    public Tween Ease(Easing easing)
    {
        _easing = easing;
        return this;
    }

    public Tween Ease(Curve curve)
    {
        _curve = curve;
        return this;
    }

    /// <summary>Waits before it starts. The value that it starts from is read only then.</summary>
    public Tween Delay(float seconds)
    {
        _delay = seconds;
        return this;
    }

    /// <summary>
    /// Runs several times, endlessly for a count below 1; with ping-pong every second pass leads back.
    /// </summary>
    public Tween Repeat(int passes, bool pingPong = false)
    {
        _passes = passes;
        _pingPong = pingPong;
        return this;
    }

    public Tween Named(string name)
    {
        Name = name;
        return this;
    }

    public Tween Manual(bool manual = true)
    {
        IsManual = manual;
        return this;
    }

    /// <summary>Runs at the same speed whatever the time scale.</summary>
    public Tween RealTime()
    {
        InRealTime = true;
        return this;
    }

    /// <summary>Runs a call after the last pass; not when it is stopped.</summary>
    public Tween Then(Action call)
    {
        _completed += call;
        return this;
    }

    /// <summary>
    /// Calls a <see cref="CallableAttribute">callable</see> method of an object's components after the last pass.
    /// </summary>
    public Tween Then(SceneObject receiver, string method, object? argument = null)
    {
        (_receiver, _method, _argument) = (receiver, method, argument);
        return this;
    }

    /// <summary>Ends it where it is, without its callbacks.</summary>
    public void Stop()
    {
        IsDone = true;
        IsRunning = false;
    }

    /// <summary>Puts the value where the last pass ends and runs the callbacks.</summary>
    public void Complete()
    {
        if (IsDone)
            return;
        if (!IsRunning)
            Start();
        ApplyAt(_pingPong && _passes % 2 == 0 ? 0 : 1);
        End();
    }

    /// <summary>Reads the value that the movement starts from.</summary>
    protected virtual void Begin()
    {
    }

    /// <summary>Sets the value at an eased share of the way, which may overshoot 0 and 1.</summary>
    protected abstract void Apply(float share);

    internal void StepFrame(float seconds) => Step(_steps++ < 2 ? Math.Min(seconds, MaxFirstStep) : seconds);

    internal void Step(float seconds)
    {
        if (Target is { IsDestroyed: true })
        {
            Stop();
            return;
        }
        if (IsPaused)
            return;
        if (_delay > 0)
        {
            _delay -= seconds;
            if (_delay > 0)
                return;
            seconds = -_delay;
        }
        if (!IsRunning)
            Start();
        _elapsed += seconds;
        if (_passes > 0 && _elapsed >= _duration * _passes)
        {
            Complete();
            return;
        }
        // An endless one must not lose its accuracy over the hours.
        if (_passes < 1 && _duration > 0)
            _elapsed %= 2 * _duration;
        ApplyAt(ShareNow());
    }

    /// <summary>Sets the present value again, over what others did to it since the step.</summary>
    internal void StepLate()
    {
        if (IsRunning && !IsPaused && Target is not { IsDestroyed: true })
            ApplyAt(ShareNow());
    }

    private float ShareNow()
    {
        if (_duration == 0)
            return 1;
        var pass = (int)(_elapsed / _duration);
        var share = _elapsed / _duration - pass;
        return _pingPong && pass % 2 == 1 ? 1 - share : share;
    }

    private void Start()
    {
        IsRunning = true;
        Begin();
    }

    private void ApplyAt(float share) => Apply(_curve?.EvaluateNormalized(share) ?? _easing.Apply(share));

    private void End()
    {
        Stop();
        if (_receiver is { IsDestroyed: false } && _method != null)
            _receiver.SendMessage(_method, _argument);
        _completed?.Invoke();
    }
}
