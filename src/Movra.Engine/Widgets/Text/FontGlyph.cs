namespace Movra.Engine.Assets;

/// <summary>
/// A glyph of a font, with its advance width and the distance by which its shape is shifted within that width, both for
/// a font size of 1.
/// </summary>
internal readonly record struct FontGlyph(Font? Font, int Index, float Advance, float Shift);
