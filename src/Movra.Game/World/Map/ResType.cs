namespace Movra.Game;

/// <summary>
/// The resources that cells of the map yield: rice, wood, stone, iron, gold and diamonds. GR to GD come from alliances'
/// mines.
/// </summary>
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
