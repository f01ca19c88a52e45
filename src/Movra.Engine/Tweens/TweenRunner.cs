namespace Movra.Engine.Tweens;

/// <summary>Steps the tweens of the running host, newest first.</summary>
public sealed class TweenRunner
{
    private readonly List<Tween> _tweens = [];
    private bool _stepping;

    public TweenRunner() => GameHost.Current.FrameAdvanced += StepFrame;

    public static TweenRunner Current => GameHost.Current.Service<TweenRunner>();

    /// <summary>
    /// Steps those with <see cref="Tween.IsManual"/>. One that is made inside this call joins at the next one.
    /// </summary>
    public void StepManual(float seconds) => Run(static (tween, seconds) =>
    {
        if (tween.IsManual)
            tween.Step(seconds);
    }, seconds);

    /// <summary>
    /// Lets those with <see cref="Tween.IsManual"/> set their values again, after others have moved the same things.
    /// </summary>
    public void StepManualLate() => Run(static (tween, _) =>
    {
        if (tween.IsManual)
            tween.StepLate();
    }, 0);

    internal void Add(Tween tween) => _tweens.Add(tween);

    internal IEnumerable<Tween> Of(SceneObject? target, string? name)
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
                tween.StepFrame(tween.InRealTime ? Time.RealDelta : Time.Delta);
        }, 0);
    }

    private void Run(Action<Tween, float> step, float seconds)
    {
        var outer = _stepping;
        _stepping = true;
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
        _stepping = outer;
        if (!outer && isAnyDone)
            _tweens.RemoveAll(static t => t.IsDone);
    }
}
