namespace Movra.Engine.Assets;

/// <summary>
/// A character's shape in a font, with the room that it takes and where it begins in it, for a size of 1.
/// </summary>
internal readonly record struct FontGlyph(Font? Font, int Index, float Advance, float Shift);
