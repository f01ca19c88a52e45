namespace Movra.Game;

/// <summary>Lifts a replayed unit, lets it float and drops it.</summary>
public sealed class BounceController : ReplayMotion
{
    public void Bounce(float height, float floatingTime, float keepTime) =>
        MoveTo(Object.GetPosition() + Transform.Up * height, keepTime * 3 / 5)
            .Then(() => MoveTo(GridManagerBase.OnGround(Object.GetPosition()), keepTime * 2 / 5).Delay(floatingTime));
}
