namespace Movra.Game;

/// <summary>The classes of soldiers.</summary>
public enum SoldierType
{
    infantry = 1,
    archer = 2,
    cavalry = 3,
    mage = 4,
    pikeman = 5,
}
