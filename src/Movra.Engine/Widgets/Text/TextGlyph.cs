using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>A laid out letter.</summary>
internal struct TextGlyph
{
    public FontGlyph Shape;
    public int Character;

    /// <summary>Its place in the source text and the letters there that it stands for.</summary>
    public int Source;
    public int SourceLength;

    public int Line;

    /// <summary>The left edge within its line and the room it takes, in units.</summary>
    public float X;
    public float Advance;

    /// <summary>Where the caret stands before it and after it, as it is read.</summary>
    public readonly float Before => TextLayout.IsRightToLeft(Character) ? X + Advance : X;

    public readonly float After => TextLayout.IsRightToLeft(Character) ? X : X + Advance;

    /// <summary>The size against the text's, and how far it is raised, in parts of the text's size.</summary>
    public float Scale;
    public float Rise;
    public Color Color;
    public bool HasColor;
    public bool Bold;
    public bool Underline;
    public bool Strike;

    /// <summary>The number of the link that it belongs to, counted from 1.</summary>
    public int Link;
    public EmojiSymbol? Emoji;
}
