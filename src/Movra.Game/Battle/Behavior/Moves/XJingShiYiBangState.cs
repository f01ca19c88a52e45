namespace Movra.Game;

/// <summary>
/// Makes the unit run to the enemy for "keep_time" seconds, then hits all enemies in a rectangle of the size "radius".
/// Also adds up the damage that the unit takes in this state, but this sum has no effect on the hits.
/// </summary>
public sealed class XJingShiYiBangState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private Phase m_state;
    private float m_overTime;
    private (int Width, int Length) m_range;
    private int m_totalDamage;
    private string m_fxUID = "";
    private bool m_isSuperArmoured;

    private enum Phase
    {
        ABSORB,
        ATTACK,
        EXPLODE,
        DMG,
        END,
    }

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        var enemy = m_behaviorCtrl.refTarget;
        if (enemy.IsNullOrDead() || GetPair(cfg, "radius") is not { } range)
        {
            Finish();
            return;
        }

        m_state = Phase.ABSORB;
        m_range = range;
        m_totalDamage = 0;
        m_overTime = GetTime() + cfg.GetFloat("keep_time");
        m_eventCtrl.SetEventListener("damage_modify", m_behaviorCtrl, AddDamage);
        m_movCtrl.MoveToTarget(enemy!, enemy!.GetPropController().GetInt("formation_row"), 0, -1, false);
        m_isSuperArmoured = true;
        m_behaviorCtrl.AddBati();
        m_behaviorCtrl.SetNoMiss(true);
        m_fxUID = AttachFx("start_fx_id");
    }

    public override void OnSmartUpdate()
    {
        if (m_state == Phase.ABSORB && m_behaviorCtrl.refTarget.IsNullOrDead())
            m_state = Phase.END;
        else if (GetTime() <= m_overTime)
            return;
        switch (m_state++)
        {
            case Phase.ATTACK:
                AttachFx("fx_id");
                break;
            case Phase.DMG:
                HitArea();
                break;
            case Phase.END:
                Finish();
                break;
        }
    }

    public override void End()
    {
        if (m_isSuperArmoured)
        {
            m_isSuperArmoured = false;
            m_eventCtrl.RemoveEventListener("damage_modify", m_behaviorCtrl, AddDamage);
            m_behaviorCtrl.ReduceBati();
            m_behaviorCtrl.SetNoMiss(false);
            m_avatarCtrl.RemoveFX(m_fxUID);
        }

        base.End();
        m_movCtrl.StopMove();
    }

    private void AddDamage(XEvent e) =>
        m_totalDamage += (e.ps.GetObject("damage_result") as DamageCalContext)?.value ?? 0;

    private void HitArea()
    {
        var enemies = ObjectSearcher.FindXObjectsByRect2(
            m_combatCtrl.camp, TARGET_CAMP.ENEMY, Position, m_range.Width, m_range.Length, null, 0, unitObject,
            out var area);
        PlaceFx("complete_fx_id", Grid.ToWorldCoord(area.center), unitObject);
        foreach (var enemy in enemies)
        {
            DoDamage(enemy, m_statePs.GetFloat("depth"), 0, m_totalDamage);
            ApplyEffects(enemy);
        }

        PlaceFx("hit_fx_id", default, null);
    }
}
