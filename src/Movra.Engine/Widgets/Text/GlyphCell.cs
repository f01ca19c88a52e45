namespace Movra.Engine.Widgets;

/// <summary>
/// Where a drawn glyph lies in the atlas, in pixels from its lower left corner, and how far its own lower left corner
/// lies from the glyph's origin, y upwards.
/// </summary>
internal readonly record struct GlyphCell(int X, int Y, int Width, int Height, int OffsetX, int OffsetY);
