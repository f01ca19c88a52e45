namespace Movra.Engine.Tweens;

/// <summary>
/// Fades the first component that implements <see cref="IHasAlpha"/>, on the object or its descendants.
/// </summary>
public sealed class AlphaTween : TweenComponent
{
    private IHasAlpha? _shown;

    public float From { get; set; } = 1;

    public float To { get; set; } = 1;

    public static AlphaTween Begin(SceneObject target, float duration, float to, float delay = 0) =>
        Begin<AlphaTween>(target, duration, tween =>
        {
            tween._shown = null;
            tween.From = tween.Shown?.Alpha ?? 1;
            tween.To = to;
            tween.Delay = delay;
        });

    private IHasAlpha? Shown => _shown is null or EngineObject { IsDestroyed: true }
        ? _shown = Object.GetComponentInChildren<IHasAlpha>()
        : _shown;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (Shown is { } shown)
            shown.Alpha = float.Lerp(From, To, factor);
    }
}
