namespace Movra.Game;

/// <summary>Base of states in which a unit can neither attack nor be targeted.</summary>
public abstract class XOutOfCombatState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    public override CastPolicy CastingPolicy => CastPolicy.Interrupted;

    public override bool IsTrackable() => false;

    public override bool IsCanUseActivateSkill() => false;

    /// <summary>Removes the unit's effects and visual effects, and hides its health bar.</summary>
    protected void ClearEffects()
    {
        m_effectCtrl?.RemoveAllEffect();
        m_avatarCtrl.RemoveAllFX();
        m_avatarCtrl.HiddenCombatBloodBar();
    }

    /// <summary>
    /// Sets whether searches and projectiles can hit the unit and whether other units walk around it.
    /// </summary>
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
