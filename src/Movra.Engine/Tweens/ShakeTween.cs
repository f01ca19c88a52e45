using System.Numerics;

namespace Movra.Engine.Tweens;

internal sealed class ShakeTween(SceneObject target, Vector3 amount, float duration) : Tween(target, duration)
{
    private Vector3 _home;

    protected override void Begin() => _home = Target!.Transform.LocalPosition;

    protected override void Apply(float share) =>
        Target!.Transform.LocalPosition = _home + amount * (1 - share) * new Vector3(Swing(), Swing(), Swing());

    private static float Swing() => Random.Shared.NextSingle() * 2 - 1;
}
