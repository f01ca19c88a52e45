namespace Movra.Server;

/// <summary>By the numbers that clients know.</summary>
internal enum WonderType
{
    Great = 1,
    Small,
    Middling,
    Temple,
    CheckPoint,
    AncientCamp,
    AncientFort,
    AncientHouse,
    AncientShrine,
    AncientLand,
    AncientCity,
}
