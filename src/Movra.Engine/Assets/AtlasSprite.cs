namespace Movra.Engine.Assets;

/// <summary>
/// One image in an atlas. Positions are in pixels from the atlas's upper left corner. Borders are the edges that keep
/// their size when a sliced sprite is stretched. Paddings are the empty edges that were cut off when the atlas was
/// packed.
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
    /// <summary>Pixels per unit of the screen layout. Above 1, the sprite stays sharp in a larger window.</summary>
    public float Scale { get; init; } = 1;
}
