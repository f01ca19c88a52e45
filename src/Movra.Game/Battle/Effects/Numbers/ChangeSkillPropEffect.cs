namespace Movra.Game;

/// <summary>Sets a number of a skill.</summary>
public sealed class ChangeSkillPropEffect(JsonTree prop) : SkillKeyEffect(prop)
{
    protected override float Changed(float old) => Value;
}
