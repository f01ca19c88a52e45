namespace Movra.Game;

/// <summary>Where the lord wears a piece.</summary>
public enum ELordEquipType
{
    /// <summary>In filters: any site.</summary>
    ALL = 0,
    HELMET = 1,
    WEAPON = 2,
    GLOVES = 3,
    ARMOR = 4,
    SHOES = 5,
    RING = 6,
}
