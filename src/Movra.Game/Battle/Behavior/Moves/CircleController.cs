namespace Movra.Game;

/// <summary>Sweeps a replayed unit through points.</summary>
public sealed class CircleController : XBattleSmartBehaviour
{
    public const string Move = "CircleMove";

    public void CircleMove(IEnumerable<Vector3> points, float keepTime) =>
        BattleMotion.Along(Object, Move, [Object.GetPosition(), .. points], keepTime);
}
