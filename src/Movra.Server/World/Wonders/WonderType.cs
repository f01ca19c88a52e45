namespace Movra.Server;

/// <summary>The types of wonders. Clients use the same numbers.</summary>
internal enum WonderType
{
    Great = 1,
    Small,
    Medium,
    Temple,
    CheckPoint,
    AncientCamp,
    AncientFort,
    AncientHouse,
    AncientShrine,
    AncientLand,
    AncientCity,
}
