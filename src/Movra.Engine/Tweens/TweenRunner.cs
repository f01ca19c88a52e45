namespace Movra.Engine.Tweens;

/// <summary>Advances the tweens of the running game, newest first.</summary>
public sealed class TweenRunner
{
    private readonly List<Tween> _tweens = [];
    private bool _isStepping;

    public TweenRunner() => GameHost.Current.FrameAdvanced += StepFrame;

    public static TweenRunner Current => GameHost.Current.GetService<TweenRunner>();

    /// <summary>
    /// Advances the tweens with <see cref="Tween.IsManual"/>. Tweens that are created during this call are first
    /// advanced by the next one.
    /// </summary>
    public void StepManual(float seconds) => Run(static (tween, seconds) =>
    {
        if (tween.IsManual)
            tween.Step(seconds);
    }, seconds);

    /// <summary>
    /// Lets the tweens with <see cref="Tween.IsManual"/> set their values again, after other code has moved the same
    /// objects.
    /// </summary>
    public void StepManualLate() => Run(static (tween, _) =>
    {
        if (tween.IsManual)
            tween.StepLate();
    }, 0);

    internal void Add(Tween tween) => _tweens.Add(tween);

    internal IEnumerable<Tween> Find(SceneObject? target, string? name)
    {
        for (var i = _tweens.Count - 1; i >= 0; i--)
            if (!_tweens[i].IsDone && (target is null || ReferenceEquals(_tweens[i].Target, target))
                && (name is null || _tweens[i].Name == name))
                yield return _tweens[i];
    }

    private void StepFrame()
    {
        Run(static (tween, _) =>
        {
            if (!tween.IsManual)
                tween.StepFrame(tween.IsRealTime ? Time.RealDelta : Time.Delta);
        }, 0);
    }

    private void Run(Action<Tween, float> step, float seconds)
    {
        var wasStepping = _isStepping;
        _isStepping = true;
        var isAnyDone = false;
        for (var i = _tweens.Count - 1; i >= 0; i--)
        {
            var tween = _tweens[i];
            isAnyDone |= tween.IsDone;
            if (tween.IsDone)
                continue;
            try
            {
                step(tween, seconds);
            }
            catch (Exception e)
            {
                tween.Stop();
                Log.Exception(e, tween.Target);
            }
        }
        _isStepping = wasStepping;
        if (!wasStepping && isAnyDone)
            _tweens.RemoveAll(static t => t.IsDone);
    }
}
