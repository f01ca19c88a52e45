namespace Movra.Game;

/// <summary>Moves a unit in a replay along a path of points.</summary>
public sealed class CircleController : XBattleSmartBehaviour
{
    public const string TweenName = "CircleMove";

    public void CircleMove(IEnumerable<Vector3> points, float keepTime) =>
        BattleMotion.MoveAlong(Object, TweenName, [Object.GetPosition(), .. points], keepTime);
}
