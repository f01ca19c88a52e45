namespace Movra.Game;

/// <summary>
/// Moves the unit to the nearest enemy until the enemy is within reach. Without an enemy, the unit returns to its home
/// cell or waits.
/// </summary>
public sealed class XAlertState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if (unitObject.GetComponent<Body>() is { } body)
            (body.Velocity, body.IsKinematic) = (Vector3.Zero, false);
        // Makes the unit return to this state after each move or stun, except in the city, where the player decides.
        if (GlobalManager.instance.currentBattleState is { name: not "City" })
            m_behaviorCtrl.SetDefaultState(name);
        Play("Idle");
        Grid.SetStandPos(unitObject);
        m_propCtrl.SetBool("show_name", false);
        m_behaviorCtrl.RefreshEnemy(false);
    }

    public override void OnSmartUpdate()
    {
        var target = m_behaviorCtrl.Opponent;
        var hasEnemy = !target.IsNullOrDead() && m_behaviorCtrl.autoFindEnemy;
        if (hasEnemy && !m_behaviorCtrl.isNoMove)
            CheckMoveTo(target!);
        else if (hasEnemy || m_behaviorCtrl.goBackDis <= 0)
            m_behaviorCtrl.GotoState("AlertWait");
        else if (!XGoBackState.SendHome(m_behaviorCtrl))
            unitObject.SetForward(Grid.GetForwardDirection() * (unitObject.IsMainPlayerHero() ? 1 : -1));
    }

    public void CheckMoveTo(SceneObject target)
    {
        if (!unitObject.IsInReach(target))
            m_behaviorCtrl.MoveToTarget(target, unitObject.GetReachTo(target), 0, UsesPathfinding);
    }
}
