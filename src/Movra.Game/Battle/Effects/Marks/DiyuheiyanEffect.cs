namespace Movra.Game;

/// <summary>
/// After the affected unit's next attack, applies an effect to all units around it, friends and enemies. Uses the first
/// effect in "attach_effect_id" for a physical attack, otherwise the second.
/// </summary>
public sealed class DiyuheiyanEffect(JsonTree prop) : XObjectEffect(prop)
{
    private readonly (int, int) m_range = GetExtent(prop);

    protected override void OnStart() => Listen("attack_end", e =>
    {
        var isPhysical = Combat.GetSkillAttributeType(e.ps.GetString("skill_id")) == SKILL_ATTRIBUTE.PHYSICAL;
        var id = m_prop.GetStringList("attach_effect_id")[isPhysical ? 0 : 1];
        foreach (var unit in FindInRect(TARGET_CAMP.ENEMY_AND_SELF_TREAM, m_master.GetPosition(), m_range, 0))
            AddObjectEffectTo(unit, id);
        ShowFxOnUnit("complete_fx_id", m_attacker);
        Stop();
    });
}
