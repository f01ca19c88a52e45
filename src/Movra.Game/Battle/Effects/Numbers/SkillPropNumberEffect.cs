namespace Movra.Game;

/// <summary>
/// Increases a number in one of the affected unit's skills, unless the number has reached "value_added_limit".
/// </summary>
public sealed class SkillPropNumberEffect(JsonTree prop) : SkillValueEffect(prop)
{
    protected override float GetNewValue(float old) => old >= m_prop.GetInt("value_added_limit") ? old : old + Value;
}
