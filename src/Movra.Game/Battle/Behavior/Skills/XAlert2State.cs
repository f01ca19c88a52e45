namespace Movra.Game;

/// <summary>Starts the next skill when an enemy is within reach.</summary>
public sealed class XAlert2State(string name, SkillBehaviorController ctrl) : XSecondBehaviorState(name, ctrl)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_skillAnimCtrl.Play(SkillAnimationController.IdleClip);
        m_propCtrl.SetBool("show_name", false);
        m_behaviorCtrl.RefreshEnemy(false);
    }

    public override void OnSmartUpdate()
    {
        if (m_behaviorCtrl.CanCast && m_behaviorCtrl.Opponent is var opponent && opponent.IsAlive())
            CheckAttackTarget(opponent);
    }

    /// <summary>Starts the next skill if the target is within reach. Returns whether a skill has started.</summary>
    public bool CheckAttackTarget(SceneObject target) =>
        unitObject.IsInReach(target)
        && m_combatCtrl.SelectSkill(target, out _) is { Length: > 0 } skill
        && m_combatCtrl.UseSkill(target, skill) != null;
}
