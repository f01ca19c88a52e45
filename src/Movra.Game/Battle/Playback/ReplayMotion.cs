namespace Movra.Game;

/// <summary>
/// Moves a replayed unit as a state would move one that fights. A new move takes the place of one that runs.
/// </summary>
public abstract class ReplayMotion : XBattleSmartBehaviour
{
    private const string Motion = CircleController.Move;

    protected Tween To(Vector3 goal, float seconds)
    {
        Tween.StopAll(Object, Motion);
        return BattleMotion.To(Object, Motion, goal, seconds);
    }

    protected Tween Through(IEnumerable<Vector3> points, float seconds)
    {
        Tween.StopAll(Object, Motion);
        return BattleMotion.Along(Object, Motion, [Object.GetPosition(), .. points], seconds);
    }
}
