using System.Numerics;

namespace Movra.Engine.Tweens;

internal sealed class ShakeTween(SceneObject target, Vector3 amount, float duration) : Tween(target, duration)
{
    // Uses a fixed seed, so that the object moves in exactly the same way in every run.
    private readonly Random _random = new(0);
    private Vector3 _origin;

    protected override void Begin() => _origin = Target!.Transform.LocalPosition;

    protected override void Apply(float progress) =>
        Target!.Transform.LocalPosition =
        _origin + amount * (1 - progress) * new Vector3(RandomOffset(), RandomOffset(), RandomOffset());

    private float RandomOffset() => _random.NextSingle() * 2 - 1;
}
