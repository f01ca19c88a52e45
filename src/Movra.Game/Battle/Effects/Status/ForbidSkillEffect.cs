namespace Movra.Game;

/// <summary>Prevents the affected unit from using physical or magical skills.</summary>
public sealed class ForbidSkillEffect(JsonTree prop) : ForbiddingEffect(prop, "skill_attr")
{
    protected override void Forbid(int value, bool on)
    {
        if (on)
            Combat.ForbidSkill((SKILL_ATTRIBUTE)value);
        else
            Combat.UnForbidSkill((SKILL_ATTRIBUTE)value);
    }
}
