namespace Movra.Game;

/// <summary>What a silence or a disarming goes by.</summary>
public enum SKILL_ATTRIBUTE
{
    PHYSICAL = 1,
    MAGICAL,
}
