namespace Movra.Game;

/// <summary>
/// The second stage of using a skill: attacks the targets within reach and lasts until the animation clip ends.
/// </summary>
public sealed partial class XSkillExecuteState(string name, SkillBehaviorController ctrl) : XCastState(name, ctrl)
{
    private const int AllKindsButFences =
        SearchManager.Trees | SearchManager.Towers | SearchManager.Monsters | SearchManager.Heroes;
    private const int AllKinds = AllKindsButFences | SearchManager.Fences;

    /// <summary>
    /// Added to the reach if no target is found otherwise. Units often step aside for each other, which mustn't save
    /// them from an attack.
    /// </summary>
    private const float ExtraReach = 0.5f;

    private bool m_isAttacked;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_isAttacked = false;
        var context = AttackContext.Create(unitObject, m_skillProp) with { damageType = GetDamageType() };
        if (!ChooseTargets(ref context))
        {
            m_skillBehaviorCtrl.Alert();
            return;
        }

        Schedule(-1, OnClipOver);
        m_isAttacked = true;
        AttackMgr.instance.DoAttack(context);
    }

    public override void End()
    {
        base.End();
        // Cancels the attack if the unit has entered a state such as a stun. Otherwise the attack continues after this
        // state.
        if (m_behaviorCtrl.currentStateName is not ("Alert" or "AlertWait" or "Idle" or "Move" or "Charge" or "TongXinYiTi"
            or "JingShiYiBang" or "GoAndBackMove" or "JumpToTarget" or "ShunShenZhuaJi"))
            unitObject.RaiseEvent("skill_broken." + skillID, "skill_id", skillID);
        unitObject.RaiseEvent("skill_exe_state_end", "skill_id", skillID, "is_attack", m_isAttacked);
    }

    private void OnClipOver(XEvent e)
    {
        // Stays in this state after a rage skill of the player's hero in the city, which lasts until his rage is used
        // up.
        if (!IsCityHero || m_skillProp.GetInt("skill_type") != (int)SKILL_TYPE.ACTIVE_SKILL)
            m_skillBehaviorCtrl.Alert();
    }

    private bool ChooseTargets(ref AttackContext context)
    {
        var minHits = m_skillProp.GetInt("target_overlay");
        var count = Math.Max(m_skillProp.GetInt("target_count"), minHits);
        List<SceneObject>? targets;
        if ((TARGET_TYPE)m_skillProp.GetInt("target_type") == TARGET_TYPE.MYSELF)
        {
            targets = [unitObject];
        }
        else if ((TARGET_CAMP)m_skillProp.GetInt("target_camp") is TARGET_CAMP.MY_TREAM or TARGET_CAMP.CORPSE)
        {
            // Follows the skill's table row if the targets are friends or corpses, because the search below only finds
            // enemies.
            var refPos = m_statePs.GetObject("refPos") as Vector3? ?? Position;
            var area = FindTarget(unitObject, refPos, m_skillProp, out targets, out var spots);
            context.spots = spots;
            (context.areaFront, context.areaCenter, context.areaFar) = (area.areaFront, area.areaCenter, area.areaFar);
            if (area.error || targets.Count + spots.Count == 0)
                return false;
        }
        else
        {
            var layers = m_behaviorCtrl.EnemyLayers;
            var cone = m_behaviorCtrl.isNoMove ? 0 : AttackCone;
            targets = m_behaviorCtrl.FindEnemies(count, Reach, AllKindsButFences, cone, layers)
                ?? m_behaviorCtrl.FindEnemies(count, 1, AllKinds, AttackCone, layers)
                ?? m_behaviorCtrl.FindEnemies(count, Reach + ExtraReach, AllKindsButFences, cone, layers);
            if (targets is null)
                return false;
        }

        for (var i = 0; minHits > 0 && targets.Count > 0 && targets.Count < count; i++)
            targets.Add(targets[i]);
        // Uses the first target's position if there are no "spots". Otherwise summoned units would appear at the
        // world's origin.
        if (context.spots is null)
            context.areaFront = context.areaCenter = context.areaFar = targets[0].GetPosition();
        context.targets = targets;
        return true;
    }
}
