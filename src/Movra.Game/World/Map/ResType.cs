namespace Movra.Game;

/// <summary>The resources that cells of the map yield. Those from GR on come from alliances' mines.</summary>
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
