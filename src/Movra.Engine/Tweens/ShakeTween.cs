using System.Numerics;

namespace Movra.Engine.Tweens;

internal sealed class ShakeTween(SceneObject target, Vector3 amount, float duration) : Tween(target, duration)
{
    // Uses a fixed seed, so that a tap hits the same object in every run.
    private readonly Random _random = new(0);
    private Vector3 _origin;

    protected override void Begin() => _origin = Target!.Transform.LocalPosition;

    protected override void Apply(float share) =>
        Target!.Transform.LocalPosition =
        _origin + amount * (1 - share) * new Vector3(RandomOffset(), RandomOffset(), RandomOffset());

    private float RandomOffset() => _random.NextSingle() * 2 - 1;
}
