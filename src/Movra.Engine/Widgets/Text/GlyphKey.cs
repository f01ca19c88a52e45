using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>
/// Identifies a glyph as it is drawn into the atlas: its size, its shift by a fraction of a pixel, and the blur if it
/// is a shadow.
/// </summary>
/// <param name="Size">The font size in quarters of a pixel.</param>
/// <param name="Spread">How much wider than the glyph its shadow is on each side, in quarters of a pixel.</param>
/// <param name="Blur">The width over which the shadow fades out, in quarters of a pixel.</param>
internal readonly record struct GlyphKey(Font Font, int Glyph, int Size, int Shift, int Spread, int Blur);
