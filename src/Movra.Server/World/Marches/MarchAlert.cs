namespace Movra.Server;

/// <summary>How a watchtower reports a march.</summary>
internal enum MarchAlert
{
    None,
    Scout,
    Attack,
    Rally,
    Reinforcement,
    Transport,
    Garrison,
}
