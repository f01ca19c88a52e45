namespace Movra.Engine.Widgets;

/// <summary>A line of a text: the range of its glyphs, and its width without spaces at the end.</summary>
internal readonly record struct TextLine(int First, int End, float Width);
