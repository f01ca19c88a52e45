namespace Movra.Engine.Widgets;

/// <summary>A line of a laid out text: its glyphs and its width without blanks at the end.</summary>
internal readonly record struct TextLine(int First, int End, float Width);
