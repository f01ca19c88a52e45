using System.Numerics;

namespace Movra.Engine.Tweens;

internal sealed class ShakeTween(SceneObject target, Vector3 amount, float duration) : Tween(target, duration)
{
    // Seeded, as what is tapped meanwhile depends on it.
    private readonly Random _random = new(0);
    private Vector3 _home;

    protected override void Begin() => _home = Target!.Transform.LocalPosition;

    protected override void Apply(float share) =>
        Target!.Transform.LocalPosition = _home + amount * (1 - share) * new Vector3(Swing(), Swing(), Swing());

    private float Swing() => _random.NextSingle() * 2 - 1;
}
