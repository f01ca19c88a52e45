namespace Movra.Game;

/// <summary>In a replay, moves a unit along a path of points.</summary>
public sealed class CircleController : XBattleSmartBehaviour
{
    public const string TweenName = "CircleMove";

    public void CircleMove(IEnumerable<Vector3> points, float duration) =>
        BattleMotion.MoveAlong(Object, TweenName, [Object.GetPosition(), .. points], duration);
}
