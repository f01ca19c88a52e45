/*
 * Interpolates an object's local scale from From to To, each axis separately. Begin reads the
 * scale that the object has at that moment as the starting value.
 */
using System.Numerics;

namespace Movra.Engine.Tweens;

public sealed class ScaleTween : TweenComponent
{
    public Vector3 From { get; set; } = Vector3.One;

    public Vector3 To { get; set; } = Vector3.One;

    public static ScaleTween Begin(SceneObject target, float duration, Vector3 to) =>
        Begin<ScaleTween>(target, duration, tween =>
        {
            tween.From = target.Transform.LocalScale;
            tween.To = to;
        });

    protected override void OnUpdate(float factor, bool isFinished) =>
        Transform.LocalScale = Vector3.Lerp(From, To, factor);
}
