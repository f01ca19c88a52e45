namespace Movra.Server;

/// <summary>The condition of an alliance's building. Clients use the same numbers.</summary>
internal enum SiteState
{
    UnderConstruction = 1,
    Intact,
    Burning,
    Damaged,
    Available = 6,
    BeingGathered,
    Demolished,
}
