namespace Movra.Engine.Tweens;

/// <summary>
/// Tints the first component that implements <see cref="IHasColor"/>, on the object or its descendants.
/// </summary>
public sealed class ColorTween : TweenComponent
{
    private IHasColor? _shown;

    public Color From { get; set; } = Color.White;

    public Color To { get; set; } = Color.White;

    public static ColorTween Begin(SceneObject target, float duration, Color to) =>
        Begin<ColorTween>(target, duration, tween =>
        {
            tween._shown = null;
            tween.From = tween.Shown?.Color ?? Color.White;
            tween.To = to;
        });

    private IHasColor? Shown => _shown is null or EngineObject { IsDestroyed: true }
        ? _shown = Object.GetComponentInChildren<IHasColor>()
        : _shown;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (Shown is { } shown)
            shown.Color = Color.Lerp(From, To, factor);
    }
}
