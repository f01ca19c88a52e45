namespace Movra.Game;

/// <summary>
/// Moves a replayed unit in the same way as a unit in a real battle. A new movement replaces the current one.
/// </summary>
public abstract class ReplayMotion : XBattleSmartBehaviour
{
    private const string TweenName = CircleController.TweenName;

    protected Tween MoveTo(Vector3 goal, float seconds)
    {
        Tween.StopAll(Object, TweenName);
        return BattleMotion.MoveTo(Object, TweenName, goal, seconds);
    }

    protected Tween MoveThrough(IEnumerable<Vector3> points, float seconds)
    {
        Tween.StopAll(Object, TweenName);
        return BattleMotion.MoveAlong(Object, TweenName, [Object.GetPosition(), .. points], seconds);
    }
}
