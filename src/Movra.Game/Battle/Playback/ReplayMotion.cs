namespace Movra.Game;

/// <summary>
/// Moves a replayed unit the same way as the behaviour states move a unit in a real battle. A new movement replaces the
/// current one.
/// </summary>
public abstract class ReplayMotion : XBattleSmartBehaviour
{
    private const string Motion = CircleController.TweenName;

    protected Tween MoveTo(Vector3 goal, float seconds)
    {
        Tween.StopAll(Object, Motion);
        return BattleMotion.MoveTo(Object, Motion, goal, seconds);
    }

    protected Tween MoveThrough(IEnumerable<Vector3> points, float seconds)
    {
        Tween.StopAll(Object, Motion);
        return BattleMotion.MoveAlong(Object, Motion, [Object.GetPosition(), .. points], seconds);
    }
}
