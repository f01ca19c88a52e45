namespace Movra.Game;

/// <summary>The kind of a skill. Effects such as silence forbid skills of one kind.</summary>
public enum SKILL_ATTRIBUTE
{
    PHYSICAL = 1,
    MAGICAL,
}
