/*
 * Fades one component's alpha from From to To. Begin takes the current alpha as From, and OnUpdate
 * writes the interpolated value to the target, which is searched for on demand and then cached.
 */
namespace Movra.Engine.Tweens;

/// <summary>
/// Fades the first component that implements <see cref="IHasAlpha"/>, on the object or its descendants.
/// </summary>
public sealed class AlphaTween : TweenComponent
{
    private IHasAlpha? _target;

    public float From { get; set; } = 1;

    public float To { get; set; } = 1;

    public static AlphaTween Begin(SceneObject target, float duration, float to, float delay = 0) =>
        Begin<AlphaTween>(target, duration, tween =>
        {
            // Must precede the next line, so that From is read from a newly found component and
            // not a cached one.
            tween._target = null;
            tween.From = tween.Target?.Alpha ?? 1;
            tween.To = to;
            tween.Delay = delay;
        });

    /// <summary>
    /// Searches again if the cached component has been destroyed. Without a match it is null, and
    /// OnUpdate does nothing.
    /// </summary>
    private IHasAlpha? Target => _target is null or EngineObject { IsDestroyed: true }
        ? _target = Object.GetComponentInChildren<IHasAlpha>()
        : _target;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (Target is { } target)
            target.Alpha = float.Lerp(From, To, factor);
    }
}
