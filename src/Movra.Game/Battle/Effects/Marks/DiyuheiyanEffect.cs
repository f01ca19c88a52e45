namespace Movra.Game;

/// <summary>
/// Its bearer's next attack lays an effect on all around him: the first of its list if it is physical, else the second.
/// </summary>
public sealed class DiyuheiyanEffect(JsonTree prop) : XObjectEffect(prop)
{
    private readonly (int, int) m_range = ExtentOf(prop);

    protected override void OnStart() => Listen("attack_end", e =>
    {
        var isPhysical = Combat.GetSkillAttributeType(e.ps.GetString("skill_id")) == SKILL_ATTRIBUTE.PHYSICAL;
        var id = m_prop.GetStringList("attach_effect_id")[isPhysical ? 0 : 1];
        foreach (var unit in FindInRect(TARGET_CAMP.ENEMY_AND_SELF_TREAM, m_master.GetPosition(), m_range, 0))
            AddObjectEffectTo(unit, id);
        ShowOnBearer("complete_fx_id", m_attacker);
        Stop();
    });
}
