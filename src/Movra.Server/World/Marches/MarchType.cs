namespace Movra.Server;

/// <summary>What a march is for, by the numbers that clients know.</summary>
internal enum MarchType
{
    Camp = 1,
    Transport,
    Reinforce,
    Garrison,
    Gather,
    Scout,
    Attack,
    Rally,
    JoinRally,
    Defend,
    Hunt,
    JoinBuilding = 15,
    Build,
}
