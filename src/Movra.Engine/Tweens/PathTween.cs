/*
 * Moves the target along a spline, with progress as the fraction of its length.
 */
namespace Movra.Engine.Tweens;

internal sealed class PathTween(SceneObject target, Spline path, float duration, bool facesForward)
    : Tween(target, duration)
{
    protected override void Apply(float progress)
    {
        var transform = Target!.Transform;
        var position = path.At(progress);
        transform.Position = position;
        // No point lies ahead at the end, so the last step is mirrored: from 9.9 to 10 on an axis,
        // it looks at 10.1.
        if (facesForward)
            transform.LookAt(progress < 1 ? path.At(Math.Min(1, progress + 0.01f)) : position * 2 - path.At(0.99f));
    }
}
