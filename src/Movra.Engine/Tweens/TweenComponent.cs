namespace Movra.Engine.Tweens;

/// <summary>
/// An animation from one value to another that templates can define on an object. It runs forwards or backwards while
/// it is enabled. Unless it repeats, it disables itself at the end.
/// </summary>
public abstract class TweenComponent : Component
{
    private readonly List<Action> _finished = [];
    private float _delayLeft;
    private bool _isReversed;
    private int _stepCount;

    public float Duration { get; set; } = 1;

    /// <summary>The seconds to wait before each start.</summary>
    public float Delay { get; set; }

    public Easing Easing { get; set; }

    /// <summary>Replaces <see cref="Easing"/> if set. The curve is stretched to the duration.</summary>
    public Curve? Curve { get; set; }

    public TweenRepeat Repeat { get; set; }

    /// <summary>
    /// The group of the tween. The Begin methods of tween classes reuse an existing tween of an object only if it is in
    /// group 0.
    /// </summary>
    public int Group { get; set; }

    /// <summary>Whether the tween runs at normal speed while the game is paused or sped up.</summary>
    public bool IgnoreTimeScale { get; set; } = true;

    /// <summary>
    /// The calls that a template defines for the end of the tween. They run before the callbacks that code has added.
    /// </summary>
    public ObjectCall[] Finished { get; set; } = [];

    /// <summary>The progress of the tween, from 0 to 1. Setting it only takes effect in the next step.</summary>
    [NotInTemplate]
    public float Progress { get; set => field = Math.Clamp(value, 0, 1); }

    public void PlayForward() => Play(reverse: false);

    public void PlayReverse() => Play(reverse: true);

    /// <summary>Sets the initial value for the current direction. Doesn't start or stop the tween.</summary>
    public void ResetToStart()
    {
        Progress = _isReversed ? 1 : 0;
        _delayLeft = Delay;
        ApplyFactor(isFinished: false);
    }

    /// <summary>Plays the tween forwards from the beginning.</summary>
    public void Restart()
    {
        _isReversed = false;
        ResetToStart();
        PlayForward();
    }

    /// <summary>Jumps to the end in the current direction, disables the tween and calls its callbacks.</summary>
    public void Finish()
    {
        Progress = _isReversed ? 0 : 1;
        End();
    }

    public void AddFinishedCallback(Action call) => _finished.Add(call);

    public void ClearFinishedCallbacks() => _finished.Clear();

    /// <summary>Replaces all callbacks that were added with <see cref="AddFinishedCallback"/>.</summary>
    public void SetFinishedCallback(Action? call)
    {
        _finished.Clear();
        if (call != null)
            _finished.Add(call);
    }

    /// <summary>
    /// Sets the value for a fraction of the movement, where 0 is the start and 1 the end. Some easings overshoot, so
    /// the fraction can also be below 0 or above 1.
    /// </summary>
    protected abstract void OnUpdate(float factor, bool isFinished);

    protected internal override void OnEnabled()
    {
        _delayLeft = Delay;
        _stepCount = 0;
    }

    protected internal override void OnFrame()
    {
        var seconds = IgnoreTimeScale ? Time.RealDelta : Time.Delta;
        if (_stepCount++ < 2)
            seconds = Math.Min(seconds, Tween.MaxFirstStep);
        if (_delayLeft > 0)
        {
            _delayLeft -= seconds;
            return;
        }
        var next = Progress + (_isReversed ? -1 : 1) * (Duration > 0 ? seconds / Duration : 1);
        if (next is > 0 and < 1)
        {
            Progress = next;
            ApplyFactor(isFinished: false);
        }
        else if (Repeat == TweenRepeat.Once || Duration <= 0)
        {
            Finish();
        }
        else
        {
            Wrap(next);
        }
    }

    /// <summary>
    /// Starts a tween on an object. Reuses an existing tween of this type if it is in group 0, but removes the
    /// callbacks that code has added to it. A duration of 0 immediately sets the final value and disables the tween.
    /// </summary>
    protected static T Begin<T>(SceneObject target, float duration, Action<T> setUp) where T : TweenComponent, new()
    {
        T? tween = null;
        foreach (var component in target.Components)
            if (component is T { Group: 0, IsDestroyed: false } existing)
                tween = existing;
        tween ??= target.AddComponent<T>();
        tween.ClearFinishedCallbacks();
        tween.Duration = duration;
        tween.Delay = 0;
        tween.Easing = Easing.Linear;
        tween.Curve = null;
        tween.Repeat = TweenRepeat.Once;
        tween.Progress = 0;
        tween._isReversed = false;
        tween._stepCount = 0;
        setUp(tween);
        tween._delayLeft = tween.Delay;
        tween.Enabled = true;
        if (duration <= 0)
            tween.Finish();
        return tween;
    }

    private void Play(bool reverse)
    {
        _isReversed = reverse;
        Enabled = true;
    }

    private void Wrap(float next)
    {
        var excess = next >= 1 ? next - 1 : -next;
        excess -= MathF.Floor(excess);
        if (Repeat == TweenRepeat.PingPong)
            _isReversed = !_isReversed;
        Progress = _isReversed ? 1 - excess : excess;
        ApplyFactor(isFinished: false);
    }

    private void End()
    {
        Enabled = false;
        ApplyFactor(isFinished: true);
        foreach (var call in Finished)
            call.Run();
        // Loops over a copy, because a callback may start the tween again or change the list.
        if (_finished.Count == 1)
            _finished[0]();
        else if (_finished.Count > 1)
            foreach (var call in _finished.ToArray())
                call();
    }

    private void ApplyFactor(bool isFinished) =>
        OnUpdate(Curve?.EvaluateNormalized(Progress) ?? Easing.Apply(Progress), isFinished);
}
