namespace Movra.Engine.Tweens;

/// <summary>
/// A movement between two values that a template sets up on an object. It runs while it is enabled, forwards or in
/// reverse, and disables itself when it has arrived.
/// </summary>
public abstract class TweenComponent : Component
{
    private readonly List<Action> _finished = [];
    private float _delayLeft;
    private bool _reverse;
    private int _steps;

    public float Duration { get; set; } = 1;

    /// <summary>Seconds before each start.</summary>
    public float Delay { get; set; }

    public Easing Easing { get; set; }

    /// <summary>
    /// Takes the place of <see cref="Easing"/> when set; its whole time is stretched over the duration.
    /// </summary>
    public Curve? Curve { get; set; }

    public TweenRepeat Repeat { get; set; }

    /// <summary>
    /// The start calls of the tween classes take over an object's running tween of their kind only in group 0.
    /// </summary>
    public int Group { get; set; }

    /// <summary>Runs at the same speed while the game is paused or sped up.</summary>
    public bool IgnoreTimeScale { get; set; } = true;

    /// <summary>What a template lets happen at each end, before the finish calls of code.</summary>
    public ObjectCall[] Finished { get; set; } = [];

    /// <summary>How far it is, from 0 to 1. Setting it moves nothing before the next step.</summary>
    [NotInTemplate]
    public float Factor { get; set => field = Math.Clamp(value, 0, 1); }

    public void PlayForward() => Play(reverse: false);

    public void PlayReverse() => Play(reverse: true);

    /// <summary>
    /// Puts the value where the movement starts in its present direction, and goes on if it was running.
    /// </summary>
    public void ResetToStart()
    {
        Factor = _reverse ? 1 : 0;
        _delayLeft = Delay;
        Sample(isFinished: false);
    }

    /// <summary>Forward from the very start.</summary>
    public void Restart()
    {
        _reverse = false;
        ResetToStart();
        PlayForward();
    }

    /// <summary>Jumps to the end of the present direction and runs the finish calls.</summary>
    public void Finish()
    {
        Factor = _reverse ? 0 : 1;
        End();
    }

    public void AddFinished(Action call) => _finished.Add(call);

    public void ClearFinished() => _finished.Clear();

    /// <summary>Makes this the only finish call.</summary>
    public void SetFinished(Action? call)
    {
        _finished.Clear();
        if (call != null)
            _finished.Add(call);
    }

    /// <summary>Sets the value at an eased factor, which may overshoot 0 and 1.</summary>
    protected abstract void OnUpdate(float factor, bool isFinished);

    protected internal override void OnEnabled()
    {
        _delayLeft = Delay;
        _steps = 0;
    }

    protected internal override void OnFrame()
    {
        var seconds = IgnoreTimeScale ? Time.RealDelta : Time.Delta;
        if (_steps++ < 2)
            seconds = Math.Min(seconds, Tween.MaxFirstStep);
        if (_delayLeft > 0)
        {
            _delayLeft -= seconds;
            return;
        }
        var next = Factor + (_reverse ? -1 : 1) * (Duration > 0 ? seconds / Duration : 1);
        if (next is > 0 and < 1)
        {
            Factor = next;
            Sample(isFinished: false);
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
    /// Starts a tween on an object without finish calls: the one that it has, if that is in group 0, else a new one.
    /// With no duration the value is set and the tween disabled when this returns.
    /// </summary>
    protected static T Begin<T>(SceneObject target, float duration, Action<T> setUp) where T : TweenComponent, new()
    {
        T? tween = null;
        foreach (var component in target.Components)
            if (component is T { Group: 0, IsDestroyed: false } known)
                tween = known;
        tween ??= target.AddComponent<T>();
        tween.ClearFinished();
        tween.Duration = duration;
        tween.Delay = 0;
        tween.Easing = Easing.Linear;
        tween.Curve = null;
        tween.Repeat = TweenRepeat.Once;
        tween.Factor = 0;
        tween._reverse = false;
        tween._steps = 0;
        setUp(tween);
        tween._delayLeft = tween.Delay;
        tween.Enabled = true;
        if (duration <= 0)
            tween.Finish();
        return tween;
    }

    private void Play(bool reverse)
    {
        _reverse = reverse;
        Enabled = true;
    }

    private void Wrap(float next)
    {
        var over = next >= 1 ? next - 1 : -next;
        over -= MathF.Floor(over);
        if (Repeat == TweenRepeat.PingPong)
            _reverse = !_reverse;
        Factor = _reverse ? 1 - over : over;
        Sample(isFinished: false);
    }

    private void End()
    {
        Enabled = false;
        Sample(isFinished: true);
        foreach (var call in Finished)
            call.Run();
        // A call may start the tween again or change the list.
        if (_finished.Count == 1)
            _finished[0]();
        else if (_finished.Count > 1)
            foreach (var call in _finished.ToArray())
                call();
    }

    private void Sample(bool isFinished) =>
        OnUpdate(Curve?.EvaluateNormalized(Factor) ?? Easing.Apply(Factor), isFinished);
}
