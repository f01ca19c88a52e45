using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>How a text is laid out.</summary>
internal readonly record struct TextFormat
{
    public Font? Font { get; init; }

    public bool Bold { get; init; }

    public float Size { get; init; }

    /// <summary>Lines are broken at this width; 0 for no limit.</summary>
    public float MaxWidth { get; init; }

    public bool Markup { get; init; }

    /// <summary>What colours in the text have to be read on; clear for any.</summary>
    public Color Ground { get; init; }

    public float LetterSpacing { get; init; }

    public float LineSpacing { get; init; }

    public IEmojiProvider? Emoji { get; init; }
}
