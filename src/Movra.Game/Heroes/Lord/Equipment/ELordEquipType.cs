namespace Movra.Game;

/// <summary>The parts of the lord's body on which equipment is worn, called sites.</summary>
public enum ELordEquipType
{
    /// <summary>Matches every site when used as a filter.</summary>
    ALL = 0,
    HELMET = 1,
    WEAPON = 2,
    GLOVES = 3,
    ARMOR = 4,
    SHOES = 5,
    RING = 6,
}
