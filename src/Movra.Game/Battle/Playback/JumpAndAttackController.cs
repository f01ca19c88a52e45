namespace Movra.Game;

/// <summary>Lets a replayed unit leap: it rises for two thirds of the time.</summary>
public sealed class JumpAndAttackController : ReplayMotion
{
    public void JumpAndAttack(Vector3 targetPos, float time, float fireAngle)
    {
        Object.LookAtGroundPosition(targetPos);
        To(BattleMotion.Apex(Object.GetPosition(), targetPos, fireAngle), time * 2 / 3)
            .Then(() => To(targetPos, time / 3));
    }
}
