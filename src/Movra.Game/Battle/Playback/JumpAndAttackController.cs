namespace Movra.Game;

/// <summary>Makes a replayed unit leap. It rises for two thirds of the time.</summary>
public sealed class JumpAndAttackController : ReplayMotion
{
    public void JumpAndAttack(Vector3 targetPos, float time, float fireAngle)
    {
        Object.LookAtGroundPosition(targetPos);
        MoveTo(BattleMotion.Apex(Object.GetPosition(), targetPos, fireAngle), time * 2 / 3)
            .Then(() => MoveTo(targetPos, time / 3));
    }
}
