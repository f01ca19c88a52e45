namespace Movra.Game;

/// <summary>Adds to a number of a skill, unless that has reached the row's limit.</summary>
public sealed class SkillPropNumberEffect(JsonTree prop) : SkillKeyEffect(prop)
{
    protected override float Changed(float old) => old >= m_prop.GetInt("value_added_limit") ? old : old + Value;
}
