namespace Movra.Engine.Widgets;

/// <summary>
/// A glyph's rectangle in the atlas, in pixels from the atlas's lower left corner. The offset is the position of the
/// rectangle's lower left corner relative to the glyph's origin; up is positive.
/// </summary>
internal readonly record struct GlyphCell(int X, int Y, int Width, int Height, int OffsetX, int OffsetY);
