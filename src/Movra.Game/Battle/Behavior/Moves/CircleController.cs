namespace Movra.Game;

/// <summary>Moves a unit in a replay along a path of points.</summary>
public sealed class CircleController : XBattleSmartBehaviour
{
    public const string Move = "CircleMove";

    public void CircleMove(IEnumerable<Vector3> points, float keepTime) =>
        BattleMotion.MoveAlong(Object, Move, [Object.GetPosition(), .. points], keepTime);
}
