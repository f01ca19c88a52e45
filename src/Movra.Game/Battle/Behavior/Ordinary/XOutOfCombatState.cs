namespace Movra.Game;

/// <summary>A state in which a unit neither strikes nor can be struck at.</summary>
public abstract class XOutOfCombatState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    public override CastPolicy Casts => CastPolicy.Interrupted;

    public override bool IsTrackable() => false;

    public override bool IsCanUseActivateSkill() => false;

    /// <summary>Takes off all that the battle has laid on the unit.</summary>
    protected void ClearEffects()
    {
        m_effectCtrl?.RemoveAllEffect();
        m_avatarCtrl.RemoveAllFX();
        m_avatarCtrl.HiddenCombatBloodBar();
    }

    /// <summary>Whether searches and projectiles find its body and others walk around it.</summary>
    protected void SetSolid(bool solid)
    {
        unitObject.GetComponent<Collider>()?.Enabled = solid;
        if (!solid)
            unitObject.GetComponent<Body>()?.IsKinematic = true;
        if (unitObject.GetComponentInChildren<Obstacle>() is not { } obstacle)
            return;
        ObstacleManager.RemoveObstacle(obstacle);
        if (solid)
            ObstacleManager.AddObstacle(obstacle);
    }
}
