namespace Movra.Game;

/// <summary>Which units a search prefers.</summary>
public enum TARGET_FILTER_TYPE
{
    RANDOM = 0,
    CLOSET = 1,
    FARTHEST = 2,
    MAX_HP = 3,
    MIN_HP = 4,
    MAX_MAX_HP = 7,
    MIN_MAX_HP = 8,
    MAX_ATTACK = 9,
    MAX_HP_PERCENT = 10,
    MIN_HP_PERCENT = 11,
    /// <summary>The units that are farthest ahead in the direction of the attack.</summary>
    TREAM_ATTACKER_DIR_MAX_Z = 12,
    MAX_PHYSICAL_DEFENSE = 13,
    MIN_PHYSICAL_DEFENSE = 14,
    MAX_MAGICAL_DEFENSE = 15,
    MIN_MAGICAL_DEFENSE = 16,
    /// <summary>The unit with the median distance.</summary>
    MIDDLE = 17,
}
