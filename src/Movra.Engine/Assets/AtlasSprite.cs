namespace Movra.Engine.Assets;

/// <summary>
/// One picture within an atlas. Positions count pixels from the upper left corner. The borders say where a sliced
/// sprite stretches, the paddings how much empty edge was cut off when it was packed.
/// </summary>
public sealed record AtlasSprite(
    string Name,
    int X,
    int Y,
    int Width,
    int Height,
    int BorderLeft = 0,
    int BorderBottom = 0,
    int BorderRight = 0,
    int BorderTop = 0,
    int PaddingLeft = 0,
    int PaddingBottom = 0,
    int PaddingRight = 0,
    int PaddingTop = 0)
{
    /// <summary>Pixels for each design unit, so that vector art stays sharp in a larger window.</summary>
    public float Scale { get; init; } = 1;
}
