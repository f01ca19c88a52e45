namespace Movra.Game;

public enum SKILL_TYPE
{
    /// <summary>The plain attack, repeated at the unit's attack speed.</summary>
    GENERAL_SKILL = 1,

    /// <summary>Used whenever its cooldown "cd" is over.</summary>
    AUTO_SKILL,

    /// <summary>Costs a full bar of rage.</summary>
    ACTIVE_SKILL,

    /// <summary>Passive.</summary>
    STATE_SKILL,
}
