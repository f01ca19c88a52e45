namespace Movra.Game;

/// <summary>
/// The hit stage of a cast: launches the attack at the targets within reach and lasts until the clip ends.
/// </summary>
public sealed partial class XSkillExecuteState(string name, SkillBehaviorController ctrl) : XCastState(name, ctrl)
{
    private const int AllButFences =
        SearchManager.Trees | SearchManager.Towers | SearchManager.Monsters | SearchManager.Heroes;
    private const int AllKinds = AllButFences | SearchManager.Fences;

    /// <summary>
    /// Extra reach, so that targets can't evade an attack by a small step. Units constantly make room for each other.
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
        // Breaks off the attack if the unit's body has entered a state such as a stun. Otherwise the attack continues
        // after its cast.
        if (m_behaviorCtrl.currentStateName is not ("Alert" or "AlertWait" or "Idle" or "Move" or "Charge" or "TongXinYiTi"
            or "JingShiYiBang" or "GoAndBackMove" or "JumpToTarget" or "ShunShenZhuaJi"))
            unitObject.RaiseEvent("skill_broken." + skillID, "skill_id", skillID);
        unitObject.RaiseEvent("skill_exe_state_end", "skill_id", skillID, "is_attack", m_isAttacked);
    }

    private void OnClipOver(XEvent e)
    {
        // Lets the hero's rage skill in the city go on until his rage is spent.
        if (!IsCityHero || m_skillProp.GetInt("skill_type") != (int)SKILL_TYPE.ACTIVE_SKILL)
            m_skillBehaviorCtrl.Alert();
    }

    private bool ChooseTargets(ref AttackContext context)
    {
        var overlay = m_skillProp.GetInt("target_overlay");
        var count = Math.Max(m_skillProp.GetInt("target_count"), overlay);
        List<SceneObject>? targets;
        if ((TARGET_TYPE)m_skillProp.GetInt("target_type") == TARGET_TYPE.MYSELF)
        {
            targets = [unitObject];
        }
        else if ((TARGET_CAMP)m_skillProp.GetInt("target_camp") is TARGET_CAMP.MY_TREAM or TARGET_CAMP.CORPSE)
        {
            // Searches by the skill's table row if its targets are friends or corpses, because the search below only
            // finds enemies.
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
            targets = m_behaviorCtrl.FindEnemies(count, Reach, AllButFences, cone, layers)
                ?? m_behaviorCtrl.FindEnemies(count, 1, AllKinds, AttackCone, layers)
                ?? m_behaviorCtrl.FindEnemies(count, Reach + ExtraReach, AllButFences, cone, layers);
            if (targets is null)
                return false;
        }

        for (var i = 0; overlay > 0 && targets.Count > 0 && targets.Count < count; i++)
            targets.Add(targets[i]);
        // Uses the first target's position if no area was searched. Otherwise summoned units would appear at the
        // world's origin.
        if (context.spots is null)
            context.areaFront = context.areaCenter = context.areaFar = targets[0].GetPosition();
        context.targets = targets;
        return true;
    }
}
