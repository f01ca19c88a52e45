namespace Movra.Engine.Tweens;

internal sealed class PathTween(SceneObject target, Spline path, float duration, bool turn)
    : Tween(target, duration)
{
    protected override void Apply(float share)
    {
        var transform = Target!.Transform;
        var place = path.At(share);
        transform.Position = place;
        if (turn)
            transform.LookAt(share < 1 ? path.At(Math.Min(1, share + 0.01f)) : place * 2 - path.At(0.99f));
    }
}
