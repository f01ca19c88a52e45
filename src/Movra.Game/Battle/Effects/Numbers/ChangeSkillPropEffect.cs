namespace Movra.Game;

/// <summary>Replaces a number in one of the affected unit's skills.</summary>
public sealed class ChangeSkillPropEffect(JsonTree prop) : SkillValueEffect(prop)
{
    protected override float GetNewValue(float old) => Value;
}
