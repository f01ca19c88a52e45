/*
 * Blends one component's color from From to To. Begin records the current color as the start, and
 * OnUpdate applies the blend through Target, which keeps the component it found.
 */
namespace Movra.Engine.Tweens;

/// <summary>
/// Tints the first component that implements <see cref="IHasColor"/>, on the object or its descendants.
/// </summary>
public sealed class ColorTween : TweenComponent
{
    private IHasColor? _target;

    public Color From { get; set; } = Color.White;

    public Color To { get; set; } = Color.White;

    public static ColorTween Begin(SceneObject target, float duration, Color to) =>
        Begin<ColorTween>(target, duration, tween =>
        {
            // Clears the cache first, because reading Target in the next line would otherwise
            // return the earlier component.
            tween._target = null;
            tween.From = tween.Target?.Color ?? Color.White;
            tween.To = to;
        });

    /// <summary>
    /// A destroyed component is replaced by a new search. While nothing is found, each access
    /// searches again.
    /// </summary>
    private IHasColor? Target => _target is null or EngineObject { IsDestroyed: true }
        ? _target = Object.GetComponentInChildren<IHasColor>()
        : _target;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (Target is { } target)
            target.Color = Color.Lerp(From, To, factor);
    }
}
