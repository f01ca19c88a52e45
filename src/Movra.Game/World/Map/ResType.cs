namespace Movra.Game;

/// <summary>What a resource cell yields; those from GR on are the mines of alliances.</summary>
public enum ResType
{
    ALL,
    R,
    W,
    S,
    I,
    G,
    D,
    GR,
    GW,
    GS,
    GI,
    GG,
    GD,
    UN = 99,
}
