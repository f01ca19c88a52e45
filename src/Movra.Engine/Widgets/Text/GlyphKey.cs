using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>A glyph at a size in pixels, shifted by quarters of a pixel, sharp or as a soft shade of itself.</summary>
/// <param name="Size">In quarters of a pixel.</param>
/// <param name="Spread">How far the shade is wider than the glyph, in quarters of a pixel.</param>
/// <param name="Blur">How far it fades out, in quarters of a pixel.</param>
internal readonly record struct GlyphKey(Font Font, int Glyph, int Size, int Shift, int Spread, int Blur);
