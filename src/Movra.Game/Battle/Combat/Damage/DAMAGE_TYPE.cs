namespace Movra.Game;

public enum DAMAGE_TYPE
{
    PHYSICAL_ATTACK = 1,
    MAGICAL_ATTACK,
    HEAL,
    NONE,

    /// <summary>Damages enemies and heals friends.</summary>
    PHYSICAL_AND_HEAL,
    MAGICAL_AND_HEAL,
}
