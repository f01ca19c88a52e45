namespace Movra.Game;

/// <summary>The kind of object that stands on a cell of the world map.</summary>
public enum MAP_TP
{
    NULL,
    CITY,
    HOLD,
    RES,
    NPC,
    BOSS,
    WONDER,
    GUILD_BASE,
    GUILD_FLAG,
    GUIDE_RES,
    UNKNOWN = 99,
}
