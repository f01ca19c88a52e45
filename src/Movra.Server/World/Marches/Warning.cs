namespace Movra.Server;

/// <summary>As what a watchtower reports a march.</summary>
internal enum Warning
{
    None,
    Scout,
    Attack,
    Rally,
    Reinforcement,
    Transport,
    Garrison,
}
