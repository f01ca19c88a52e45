namespace Movra.Engine.Tweens;

/// <summary>The formulas for <see cref="Easing"/>.</summary>
public static class Easings
{
    private const float Overshoot = 1.70158f;

    /// <summary>
    /// Converts the elapsed fraction of an animation's time to the completed fraction of its movement. 0 gives 0 and 1
    /// gives 1.
    /// </summary>
    public static float Apply(this Easing easing, float t) => t <= 0 ? 0 : t >= 1 ? 1 : easing switch
    {
        Easing.EaseIn or Easing.InSine => 1 - Cosine(t / 2),
        Easing.EaseOut or Easing.OutSine => Cosine((1 - t) / 2),
        Easing.EaseInOut or Easing.InOutSine => (1 - Cosine(t)) / 2,
        Easing.BounceIn => 1 - Bounce(1 - t),
        Easing.BounceOut => Bounce(t),
        Easing.InQuad => t * t,
        Easing.OutQuad => 1 - (1 - t) * (1 - t),
        Easing.InOutQuad => InOut(Easing.InQuad, t),
        Easing.InCubic => t * t * t,
        Easing.OutCubic => 1 - (1 - t) * (1 - t) * (1 - t),
        Easing.InOutCubic => InOut(Easing.InCubic, t),
        Easing.InQuart => t * t * (t * t),
        Easing.OutQuart => 1 - Easing.InQuart.Apply(1 - t),
        Easing.InOutQuart => InOut(Easing.InQuart, t),
        Easing.InQuint => t * t * (t * t) * t,
        Easing.OutQuint => 1 - Easing.InQuint.Apply(1 - t),
        Easing.InOutQuint => InOut(Easing.InQuint, t),
        Easing.InExpo => (float)Math.Pow(2, 10 * (t - 1)),
        Easing.OutExpo => 1 - Easing.InExpo.Apply(1 - t),
        Easing.InOutExpo => InOut(Easing.InExpo, t),
        Easing.InBack => t * t * ((Overshoot + 1) * t - Overshoot),
        Easing.OutBack => 1 - Easing.InBack.Apply(1 - t),
        Easing.InOutBack => InOut(Easing.InBack, t),
        Easing.InElastic => -(float)(Math.Pow(2, 10 * (t - 1)) * Math.Sin((t - 1.075) * (2 * Math.PI / 0.3))),
        Easing.OutElastic => 1 - Easing.InElastic.Apply(1 - t),
        _ => t,
    };

    private static float InOut(Easing half, float t) =>
        t < 0.5f ? half.Apply(t * 2) / 2 : 1 - half.Apply(2 - t * 2) / 2;

    /// <summary>
    /// Returns the cosine of an angle in half turns. Calculates in double precision and rounds the result, because the
    /// last bits differ between systems.
    /// </summary>
    private static float Cosine(float halfTurns) => (float)Math.Cos(halfTurns * Math.PI);

    private static float Bounce(float t)
    {
        const float strength = 7.5625f;
        const float unit = 1 / 2.75f;
        if (t < unit)
            return strength * t * t;
        if (t < 2 * unit)
            return strength * (t -= 1.5f * unit) * t + 0.75f;
        if (t < 2.5f * unit)
            return strength * (t -= 2.25f * unit) * t + 0.9375f;
        return strength * (t -= 2.625f * unit) * t + 0.984375f;
    }
}
