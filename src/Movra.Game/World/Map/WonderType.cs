namespace Movra.Game;

/// <summary>The kinds of wonders. Checkpoints count as wonders and stand on bridges.</summary>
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
