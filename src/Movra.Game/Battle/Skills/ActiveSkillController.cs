namespace Movra.Game;

/// <summary>
/// Controls a unit's rage skill. In the campaign, the rest of the battle freezes while one of the player's heroes casts
/// his rage skill.
/// </summary>
public sealed class ActiveSkillController : XBattleSmartBehaviour
{
    private const int CampaignPkType = 4;

    private CombatController m_combatCtrl = null!;
    private BehaviorController m_behaviorCtrl = null!;
    private STATE m_state;
    private bool m_hasFrozenBattle;
    private float m_freezeSeconds;
    private float m_freezeEnd;

    public enum STATE
    {
        IDLE,
        ACTIVE_SKILL_STATE,
    }

    /// <summary>The id of the rage skill; empty for a unit without one.</summary>
    public string activeSkillID { get; private set; } = "";

    private static bool IsCampaign =>
        GlobalManager.instance.currentBattleState?.context is { } battle && (int)battle.pkType == CampaignPkType;

    private string Uid => Object.GetPropController().GetString("uid");

    public bool IsActiveSkillState() => m_state == STATE.ACTIVE_SKILL_STATE;

    public bool IsCanUseActiveSkill() =>
        activeSkillID != "" && !IsActiveSkillState() && m_behaviorCtrl.IsCanUseActivateSkill()
            && m_combatCtrl.IsCanUseSkill(activeSkillID);

    public void CheckAndUseActiveSkill()
    {
        if (m_behaviorCtrl.isAutoUseActiveSkill && !GlobalManager.instance.isPlayback && IsCanUseActiveSkill())
            UseActiveSkill();
    }

    public SkillObject? UseActiveSkill() =>
        HasSkill() && !IsActiveSkillState() ? m_combatCtrl.UseSkill(activeSkillID) : null;

    /// <summary>Casts the rage skill even if the unit doesn't have enough rage.</summary>
    public SkillObject? ForceUseActiveSkill() =>
        HasSkill() && !IsActiveSkillState() ? m_combatCtrl.ForceUseSkill(activeSkillID) : null;

    public void EnterActiveSkillState()
    {
        m_freezeEnd = GetTime() + m_freezeSeconds;
        m_state = STATE.ACTIVE_SKILL_STATE;
        FreezeBattle();
        if (CombatFreezeManager.instance.IsCombatFreezeState())
            Object.GetAvatarController().SetOverlay(true);
    }

    public void LeaveActiveSkillState()
    {
        m_state = STATE.IDLE;
        Object.GetAvatarController().SetOverlay(false);
    }

    public bool IsCanFreezeCombat() => m_freezeSeconds >= 0 && IsCampaign && Object.IsMainPlayerHero();

    /// <summary>Whether the freeze lasts until the skill ends.</summary>
    public bool IsFreezeTimeEndAfterSkillEnd() => m_freezeSeconds == 0;

    /// <summary>
    /// Whether a freeze of the battle stops this unit or, if a skill id is given, the objects of that skill. A unit
    /// that is casting its rage skill continues, and so do the objects of that skill. In the campaign, only
    /// the player's heroes can continue.
    /// </summary>
    public bool IsShouldBeFreeze(string? skillID = null) =>
        (IsCampaign && !Object.IsMainPlayerHero()) || !IsActiveSkillState()
            || (!string.IsNullOrEmpty(skillID) && skillID != activeSkillID);

    /// <summary>Pauses this component if a freeze of the battle stops the unit, and resumes it otherwise.</summary>
    public void CheckFreeze(XEvent e) => this.SyncFreeze();

    protected override void OnStart()
    {
        m_combatCtrl = Object.GetCombatController();
        m_behaviorCtrl = Object.GetBehaviorController();
        activeSkillID =
            m_combatCtrl.m_skills.GetKeys().Find(id => m_combatCtrl.GetSkillType(id) == SKILL_TYPE.ACTIVE_SKILL) ?? "";
        var events = Object.GetEventController();
        if (activeSkillID != "")
        {
            var skill = m_combatCtrl.GetSkillProp(activeSkillID)!;
            var clipSeconds =
                Object.Need<SkillAnimationController>().GetAnimationLength(skill.GetString("execute_action_id"));
            m_freezeSeconds = Math.Min(skill.GetFloat("freeze_time"), clipSeconds);
            events.SetEventListener("use_skill_end", this, e =>
            {
                if (e.ps.GetString("skill_id") == activeSkillID)
                    EndCast(e);
            });
        }
        events.SetEventListener("die", this, EndCast);
        CombatFreezeManager.instance.SetListener(this, CheckFreeze);
    }

    protected override void OnLogicFrameUpdate()
    {
        if (!IsFreezeTimeEndAfterSkillEnd() && GetTime() >= m_freezeEnd)
            UnfreezeBattle();
    }

    protected override void OnDestroyed()
    {
        if (!GlobalManager.isQuitting)
            CombatFreezeManager.instance.RemoveListener(this, CheckFreeze);
    }

    private bool HasSkill()
    {
        if (activeSkillID == "")
            GlobalManager.LogError("had not active skill");
        return activeSkillID != "";
    }

    private void EndCast(XEvent e)
    {
        if (!IsActiveSkillState())
            return;
        LeaveActiveSkillState();
        UnfreezeBattle();
    }

    private void FreezeBattle()
    {
        if (m_hasFrozenBattle || !IsCanFreezeCombat())
            return;
        m_hasFrozenBattle = true;
        CombatFreezeManager.instance.NotifyEnterCombatFreezeState(Uid);
    }

    private void UnfreezeBattle()
    {
        if (!m_hasFrozenBattle)
            return;
        m_hasFrozenBattle = false;
        CombatFreezeManager.instance.NotifyLeaveCombatFreezeState(Uid);
    }
}
