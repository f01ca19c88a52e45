namespace Movra.Game;

/// <summary>
/// A skill that a unit casts. The cast ends when both its animation and its attack are over, or when its preparation is
/// interrupted.
/// </summary>
public class ActionSkillObject : SkillObject
{
    private readonly BehaviorController m_behaviorCtrl;
    private readonly SKILL_TYPE m_type;
    private readonly JsonTree m_unlimitedSearch;
    private float m_cooldownEnd;
    private bool m_isAnimationOver;
    private bool m_isAttackOver;

    public ActionSkillObject(CombatController combatCtrl, string skillID) : base(combatCtrl, skillID)
    {
        m_behaviorCtrl = unitObject.GetBehaviorController();
        m_type = (SKILL_TYPE)skillProp.GetInt("skill_type");
        // A copy of the skill without a maximum number of targets, used to check whether there are any. A search with a
        // maximum may choose targets at random, and so use up some of the battle's random numbers.
        m_unlimitedSearch = new JsonTree { prototype = skillProp, ["target_count"] = 0 };
        CDState = m_type == SKILL_TYPE.GENERAL_SKILL ? SKILL_CD_STATE.IDLE : SKILL_CD_STATE.CD;
        if (m_type == SKILL_TYPE.AUTO_SKILL)
            SetCD();

        ListenToSkillEvent("attack_end", _ => MarkFinished(isAttackOver: true));
        ListenToSkillEvent("skill_exe_state_end", e =>
            MarkFinished(isAnimationOver: true, isAttackOver: !e.ps.GetBool("is_attack")));
        ListenToSkillEvent("broken_skill_pre_state", _ => End());
        ListenToSkillEvent("broken_skill", _ =>
        {
            if (m_type != SKILL_TYPE.GENERAL_SKILL && GlobalManager.instance.isBattleStart)
                unitObject.FlowText("flow_skill_broken", Localization.Get(skillProp.GetString("name")));
        });
        // Ends the attack when the unit dies (every death raises "reborn"). Dead units aren't notified of the end of
        // their attack, so a revived unit would wait for it forever.
        Listen("reborn", _ => MarkFinished(isAttackOver: true));
    }

    public SKILL_CD_STATE CDState { get; private set; }

    public virtual bool IsInCD() => CDState == SKILL_CD_STATE.CD;

    public void ResetCD() => CDState = SKILL_CD_STATE.IDLE;

    public float GetSkillCD(JsonTree skill) => (SKILL_TYPE)skill.GetInt("skill_type") == SKILL_TYPE.GENERAL_SKILL
        ? DamageObject.GetAttackSpeed(m_combatCtrl.GetCombatProps().GetFloat("attack_speed"))
        : skill.GetFloat("cd");

    public override bool IsCanUse()
    {
        if (state != STATE.IDLE || IsInCD())
            return false;
        // Checks the conditions that fail most often first.
        var isActive = m_type == SKILL_TYPE.ACTIVE_SKILL;
        var lacksRage = isActive && m_combatCtrl.GetRage() != m_combatCtrl.GetMaxRage();
        var isBeyondRange = CombatController.IsBvrSkill(skillProp);
        if ((lacksRage && !isBeyondRange) || unitObject.IsDead() || !IsAllowed())
            return false;
        var target = m_behaviorCtrl.Opponent;
        return target.IsAlive()
            && (!isActive || target.GetPropController().GetString("monster_type") is "common" or "boss")
            && HasTargets(target)
            && (isBeyondRange || HasArrived(target));
    }

    public override bool Start(Vector3 refPos)
    {
        base.Start(refPos);
        if (m_type == SKILL_TYPE.ACTIVE_SKILL)
        {
            if (!SpendRage())
            {
                state = STATE.IDLE;
                return false;
            }
            unitObject.GetActiveSkillController().EnterActiveSkillState();
        }
        AddInitEffects();
        SetCD();
        unitObject.Need<SkillBehaviorController>()
            .GotoState("SkillPrepare", true, false, JsonTree.Create("skill_prop", skillProp, "refPos", refPos));
        unitObject.RaiseEvent("use_skill", "skill_id", SkillID);
        useCount++;
        return true;
    }

    public override void End()
    {
        base.End();
        m_isAnimationOver = m_isAttackOver = false;
        unitObject.RaiseEvent("use_skill_end", "skill_id", SkillID);
        if (master != null)
            master.RaiseEvent("use_skill_end", "skill_id", SkillID, "attacker", unitObject);
    }

    public override void Update()
    {
        if (!IsInCD() || GetTime() <= m_cooldownEnd)
            return;
        ResetCD();
        if (unitObject.IsMainPlayerHero())
            unitObject.RaiseEvent("skill_cd_over", "skill_id", SkillID);
    }

    /// <summary>
    /// Whether the target is within reach, or the unit can't advance towards it. Comparing cells alone wouldn't be
    /// enough, because units rarely stop exactly in the middle of a cell.
    /// </summary>
    private bool HasArrived(SceneObject target) => unitObject.IsInReach(target)
        || unitObject.GetMoveController().CanMoveForward(target,
            m_propCtrl.GetInt("formation_row")) != FIND_GRID_RESULT.FOUND;

    private bool IsAllowed() => skillProp.GetBool("usable", true)
        && !m_combatCtrl.IsForbidSkill((SKILL_ATTRIBUTE)skillProp.GetInt("skill_attr"))
        && !m_combatCtrl.IsForbidSkillType(m_type)
        && !(m_behaviorCtrl.isNoMove && skillProp.GetBool("is_move_skill"))
        && (skillProp.GetString("condition_state") is not { Length: > 0 } needed
            || needed == m_behaviorCtrl.currentStateName);

    private bool HasTargets(SceneObject target)
    {
        var camp = (TARGET_CAMP)skillProp.GetInt("target_camp");
        if (camp != TARGET_CAMP.CORPSE && (camp != TARGET_CAMP.MY_TREAM || skillProp.GetBool("is_include_self")))
            return true;
        XSkillExecuteState.FindTarget(unitObject, target.GetPosition(), m_unlimitedSearch, out var targets,
            out var spots);
        return targets.Count + spots.Count > 0;
    }

    private bool SpendRage()
    {
        if (GlobalManager.instance.currentState?.name == "editor")
            return true;
        var remainingRage = m_combatCtrl.GetRage() - m_combatCtrl.GetMaxRage();
        if (remainingRage < 0)
        {
            GlobalManager.LogError("skill rage not enough");
            return false;
        }
        // Doesn't deduct the rage of the hero whom the player controls in the city: his rage decreases over time, and
        // his skill lasts until none is left.
        if (InputMgr.instance == null || InputMgr.instance.m_mainHero != unitObject)
            m_propCtrl.SetInt("rage", remainingRage);
        return true;
    }

    /// <summary>
    /// Starts the cooldown. A plain attack may start a few steps late, and that delay shortens the next cooldown.
    /// Otherwise small bonuses to attack speed would be lost, and battles at a higher speed would have fewer attacks.
    /// </summary>
    private void SetCD()
    {
        const int MaxDelaySteps = 2 * BattleTimeMgr.loginFrameRate + 1;
        if (m_type is not (SKILL_TYPE.GENERAL_SKILL or SKILL_TYPE.AUTO_SKILL))
            return;
        var start = GetTime();
        if (m_type == SKILL_TYPE.GENERAL_SKILL
            && start - m_cooldownEnd < MaxDelaySteps * BattleTimeMgr.instance.deltaTime)
            start = m_cooldownEnd;
        m_cooldownEnd = start + GetSkillCD(skillProp);
        CDState = SKILL_CD_STATE.CD;
    }

    private void MarkFinished(bool isAnimationOver = false, bool isAttackOver = false)
    {
        if (state != STATE.STARTED)
            return;
        m_isAnimationOver |= isAnimationOver;
        m_isAttackOver |= isAttackOver;
        if (m_isAnimationOver && m_isAttackOver)
            End();
    }

    private void ListenToSkillEvent(string name, CsCallbackFunc listener) => Listen(name, e =>
    {
        if (e.ps.GetString("skill_id") == SkillID)
            listener(e);
    });
}
