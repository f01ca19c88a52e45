namespace Movra.Game;

/// <summary>Throws a replayed unit through the air.</summary>
public sealed class HitFlyController : ReplayMotion
{
    public void HitFly(Vector3 targetPos, float time, float fireAngle) =>
        MoveThrough([BattleMotion.Apex(Object.GetPosition(), targetPos, fireAngle), targetPos], time);
}
