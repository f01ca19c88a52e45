namespace Movra.Game;

/// <summary>Keys in the column "effect" of the table "item". Each key holds an amount that the item gives.</summary>
public static class EnumItemEffectType
{
    public const string SPD_TIME = "spd_time";
    public const string SPD_RESEARCH = "spd_research";
    public const string SPD_SOLDIER = "spd_soldier";
    public const string SPD_BUILD = "spd_build";
    public const string G = "G";
    public const string D = "D";
    public const string W = "W";
    public const string S = "S";
    public const string I = "I";
    public const string R = "R";
    public const string T_ATTACK = "t_attack";
    public const string T_DEF = "t_def";
    public const string T_HP = "t_hp";
    public const string T_WISDOM = "t_wisdom";
    public const string SPD_TRAP = "spd_trap";
    public const string SPD_TREAT = "spd_treat";
    public const string SPD_WALL_RESTORE = "spd_wall_restore";
    public const string SPD_FORGE = "forging_time";
}
