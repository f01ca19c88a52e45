namespace Movra.Server;

/// <summary>The purpose of a march. Clients use the same numbers.</summary>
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
