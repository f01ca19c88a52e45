/*
 * Listens to the caster's "attack_end" event rather than the marked unit's, and AddMark filters
 * those events by skill and target. The count drives both the mark objects that ShowMarks switches
 * on and the final damage, after which a delayed call stops the effect.
 */
namespace Movra.Game;

/// <summary>
/// Marks the affected unit and counts how often the caster's skill "skill_id" hits it. At "count" hits, the mark
/// damages the unit and heals the caster by the same amount.
/// </summary>
public sealed class ZhouYinEffect(JsonTree prop) : XObjectEffect(prop)
{
    private const int MaxShownMarks = 3;
    private const float EndDelay = 0.5f;

    private string m_markFxUid = "";
    /// <summary>
    /// Starts at 1, so applying the mark counts as the first hit: with a "count" of 3, two more
    /// hits set it off.
    /// </summary>
    private int m_hitCount = 1;

    protected override void OnStart()
    {
        if (!m_attacker.IsAlive())
        {
            Stop();
            return;
        }
        if (m_prop.GetString("hit_fx_id") is { Length: > 0 } fx)
            m_markFxUid = Avatar.AddFX(m_attacker, fx, m_belongSkillID, keep_time);
        Listen(m_attacker.GetEventController(), "attack_end", AddMark);
        ShowMarks();
    }

    protected override void OnStop()
    {
        base.OnStop();
        if (m_master != null)
            Avatar.RemoveFX(m_markFxUid);
    }

    private void AddMark(XEvent e)
    {
        // If "targets" is missing or isn't a list, the comparison with true fails and the attack
        // is ignored.
        if (e.ps.GetString("skill_id") != m_prop.GetString("skill_id") || !m_master.IsAlive()
            || (e.ps["targets"] as List<SceneObject>)?.Contains(m_master) != true)
            return;
        m_hitCount++;
        ShowMarks();
        if (m_hitCount < m_prop.GetInt("count"))
            return;
        // The effect stays active during EndDelay, so without this reset the next hit would
        // trigger the damage again.
        m_hitCount = 0;
        var damage = DoEffectDamage(m_master, m_prop.GetFloat("depth"), GetDamageType()).value;
        if (m_attacker.IsAlive())
        {
            RestoreHealth(m_attacker, damage);
            m_attacker.FlowText("flow_zhou_yin_to_hp", damage);
        }
        m_master.GetEffectController().DelayCall(EndDelay, _ => Stop());
    }

    private void ShowMarks()
    {
        if (BattleMgr.instance.isNoGraphics || Avatar.GetFx(m_markFxUid) is not { } fx)
            return;
        for (var mark = 1; mark <= MaxShownMarks; mark++)
            fx.Object.FindSubObjectRecursive("ZhouYin_" + mark)?.SetActive(m_hitCount >= mark);
    }
}
