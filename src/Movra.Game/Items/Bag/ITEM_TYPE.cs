namespace Movra.Game;

/// <summary>
/// Item types that the icon box <see cref="XViewBox"/> treats differently: values of the column "type" of the table
/// "item".
/// </summary>
public enum ITEM_TYPE
{
    INVALID = 0,
    CONSUMABLE = 1,
    EQUIP = 2,
    MATERIAL = 3,
    HERO_MEMORY = 4,
    SOUL_EQUIP = 5,
    FINDING = 6,
    RUNE = 7,
    FRAGMENT = 8,
    GEM = 9,
    AWAKE = 10,
    ANY = 100,
}
