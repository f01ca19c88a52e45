namespace Movra.Game;

/// <summary>Lifts a replayed unit, lets it float and drops it.</summary>
public sealed class BounceController : ReplayMotion
{
    public void Bounce(float height, float floatingTime, float duration) =>
        MoveTo(Object.GetPosition() + Transform.Up * height, duration * 3 / 5)
            .Then(() =>
                MoveTo(GridManagerBase.SnapToGround(Object.GetPosition()), duration * 2 / 5).Delay(floatingTime));
}
