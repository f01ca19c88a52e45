namespace Movra.Game;

/// <summary>The kinds of wonders; a checkpoint stands on a bridge.</summary>
public enum WonderType
{
    Big = 1,
    Small,
    Mid,
    Temple,
    CheckPoint,
    TypeAncientCamp,
    TypeAncientFort,
    TypeAncientHouse,
    TypeAncientTemple,
    TypeAncientLand,
    TypeAncientCity,
}
