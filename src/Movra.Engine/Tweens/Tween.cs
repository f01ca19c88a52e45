namespace Movra.Engine.Tweens;

/// <summary>
/// Changes a value over time. A tween starts in the frame in which it is created, so the methods that configure it
/// (<see cref="Ease(Easing)"/>, <see cref="Delay"/>, ...) have to be called right after its creation. A coroutine can
/// yield a tween to wait for it. A tween ends when its object is destroyed.
/// </summary>
public abstract partial class Tween : IOperation
{
    /// <summary>
    /// The maximum length of each of a tween's first two steps, in seconds. Frames in which objects are created take
    /// long, and would otherwise skip most of a short tween.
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
    private int _stepCount;

    protected Tween(SceneObject? target, float duration)
    {
        Target = target;
        _duration = Math.Max(0, duration);
        TweenRunner.Current.Add(this);
    }

    /// <summary>The object that the tween changes, or null.</summary>
    public SceneObject? Target { get; }

    public string Name { get; private set; } = "";

    /// <summary>Whether the tween is advanced by <see cref="TweenRunner.StepManual"/>, not by the frame loop.</summary>
    public bool IsManual { get; private set; }

    public bool IsPaused { get; set; }

    /// <summary>Whether the tween has reached its end or was stopped.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Whether the tween has started, after its delay, and isn't done yet.</summary>
    public bool IsRunning { get; private set; }

    internal bool IsRealTime { get; private set; }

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

    /// <summary>Delays the start of the tween. Its initial value is read after the delay.</summary>
    public Tween Delay(float seconds)
    {
        _delay = seconds;
        return this;
    }

    /// <summary>
    /// Runs the tween several times, or endlessly if the number is below 1. With ping-pong, every second pass runs
    /// backwards.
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

    /// <summary>Lets the tween run in real time, whatever the time scale of the game.</summary>
    public Tween RealTime()
    {
        IsRealTime = true;
        return this;
    }

    /// <summary>Calls a function after the last pass, but not if the tween is stopped.</summary>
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

    /// <summary>Stops the tween at its current value, without calling its callbacks.</summary>
    public void Stop()
    {
        IsDone = true;
        IsRunning = false;
    }

    /// <summary>Sets the final value immediately and calls the callbacks.</summary>
    public void Complete()
    {
        if (IsDone)
            return;
        if (!IsRunning)
            Start();
        ApplyAt(_pingPong && _passes % 2 == 0 ? 0 : 1);
        End();
    }

    /// <summary>Called when the tween starts, to read the initial value.</summary>
    protected virtual void Begin()
    {
    }

    /// <summary>
    /// Sets the value for a fraction of the movement, where 0 is the start and 1 the end. Some easings overshoot, so
    /// the fraction can also be below 0 or above 1.
    /// </summary>
    protected abstract void Apply(float progress);

    internal void StepFrame(float seconds) => Step(_stepCount++ < 2 ? Math.Min(seconds, MaxFirstStep) : seconds);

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
        // Keeps the elapsed time small, because an endless tween would lose accuracy over hours.
        if (_passes < 1 && _duration > 0)
            _elapsed %= 2 * _duration;
        ApplyAt(CurrentProgress());
    }

    /// <summary>Sets the current value again, in case other code has changed it since the last step.</summary>
    internal void StepLate()
    {
        if (IsRunning && !IsPaused && Target is not { IsDestroyed: true })
            ApplyAt(CurrentProgress());
    }

    private float CurrentProgress()
    {
        if (_duration == 0)
            return 1;
        var pass = (int)(_elapsed / _duration);
        var progress = _elapsed / _duration - pass;
        return _pingPong && pass % 2 == 1 ? 1 - progress : progress;
    }

    private void Start()
    {
        IsRunning = true;
        Begin();
    }

    private void ApplyAt(float progress) => Apply(_curve?.EvaluateNormalized(progress) ?? _easing.Apply(progress));

    private void End()
    {
        Stop();
        if (_receiver is { IsDestroyed: false } && _method != null)
            _receiver.SendMessage(_method, _argument);
        _completed?.Invoke();
    }
}
