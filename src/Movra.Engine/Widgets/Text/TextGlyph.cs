using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>A letter or emoji of a text, with its position and style.</summary>
internal struct TextGlyph
{
    public FontGlyph Shape;
    public int Character;

    /// <summary>The index of the glyph's first character in the source text.</summary>
    public int SourceIndex;
    public int SourceLength;

    public int Line;

    /// <summary>The left edge within the line, in units.</summary>
    public float X;
    public float Advance;

    /// <summary>
    /// The x coordinate of the caret in front of the letter: its left edge, or its right edge in right-to-left scripts.
    /// </summary>
    public readonly float CaretBefore => TextLayout.IsRightToLeft(Character) ? X + Advance : X;

    public readonly float CaretAfter => TextLayout.IsRightToLeft(Character) ? X : X + Advance;

    /// <summary>The size relative to the text's font size.</summary>
    public float Scale;

    /// <summary>How far the letter is raised, as a fraction of the text's font size.</summary>
    public float Rise;
    public Color Color;
    public bool HasColor;
    public bool Bold;
    public bool Underline;
    public bool Strike;

    /// <summary>The number of the link that the letter belongs to, counted from 1; 0 for none.</summary>
    public int Link;
    public EmojiSymbol? Emoji;
}
