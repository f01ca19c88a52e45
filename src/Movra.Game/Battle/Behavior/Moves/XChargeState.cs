namespace Movra.Game;

/// <summary>
/// Makes the unit run to the nearest enemy, then hits all enemies in a rectangle of the size "radius" around the unit.
/// </summary>
public sealed class XChargeState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private readonly ChargeController m_chargeCtrl = ctrl.Object.GetChargeController();
    private readonly FindParam m_findParam = new();
    private (int Width, int Length) m_radius;
    private int m_farRows;

    public override bool IsCanUseActivateSkill() => false;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if (GetPair(cfg, "radius") is not { } radius
            || GetPair(GetTree("skill_prop"), "bvr_skill_distance") is not { } rows)
        {
            Finish();
            return;
        }

        (m_radius, m_farRows) = (radius, rows.Second);
        m_chargeCtrl.Charge(FindChargeTarget(), cfg.GetFloat("speed"), m_farRows, OnChargeOver);
    }

    public override void OnRenderFrameUpdate() => m_chargeCtrl.UpdateTarget(FindChargeTarget());

    private SceneObject? FindChargeTarget()
    {
        if (m_behaviorCtrl.refTarget.IsNullOrDead())
            return null;
        m_findParam.Reset();
        m_findParam.attackerPos = m_findParam.refPos = Position;
        (m_findParam.near, m_findParam.far, m_findParam.num) = (1, m_farRows, 1);
        (m_findParam.self, m_findParam.attackerCamp, m_findParam.filter) =
            (unitObject, m_combatCtrl.camp, TARGET_FILTER_TYPE.CLOSET);
        return ObjectSearcher.FindXObjects(m_findParam).FirstOrDefault();
    }

    private void OnChargeOver()
    {
        if (unitObject.IsDead())
            return;
        foreach (var enemy in ObjectSearcher.FindXObjectsByRect(
            m_combatCtrl.camp, TARGET_CAMP.ENEMY, Position, m_radius.Width, m_radius.Length, null, 0, null))
        {
            if (enemy.IsNullOrDead())
                continue;
            enemy.GetAvatarController().AddFX(unitObject, m_statePs.GetString("hit_fx_id"),
                m_statePs.GetString("skill_prop.id"));
            DoDamage(enemy, m_statePs.GetFloat("depth", 1));
            ApplyEffects(enemy);
        }

        Finish();
    }
}
