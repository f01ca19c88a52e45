namespace Movra.Game;

/// <summary>The kind of object that stands on a cell of the world map.</summary>
public enum MAP_TP
{
    NULL,
    CITY,
    /// <summary>An army's camp.</summary>
    HOLD,
    RES,
    /// <summary>A monster.</summary>
    NPC,
    /// <summary>A monster's lair or the rebels' portal.</summary>
    BOSS,
    WONDER,
    /// <summary>An alliance's fort.</summary>
    GUILD_BASE,
    GUILD_FLAG,
    /// <summary>A mine that belongs to the alliance on whose land it lies.</summary>
    GUIDE_RES,
    UNKNOWN = 99,
}
