namespace Movra.Game;

/// <summary>The pages of the bag: values of the column "pack" of the table "item".</summary>
public enum enPackType
{
    Special = 1,
    Resource = 2,
    Battle = 3,
    Accelerate = 4,
    Other = 5,
    LordSuit = 6,
    Equip = 8,
    Hide = 99,
}
