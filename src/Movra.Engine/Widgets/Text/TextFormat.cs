using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>How a text is laid out.</summary>
internal readonly record struct TextFormat
{
    public Font? Font { get; init; }

    public bool Bold { get; init; }

    public float Size { get; init; }

    /// <summary>Lines are broken at this width; 0 for no limit.</summary>
    public float MaxWidth { get; init; }

    /// <summary>What doesn't fit into so many lines gives way to an ellipsis; 0 for no limit.</summary>
    public int MaxLines { get; init; }

    public bool Markup { get; init; }

    /// <summary>What becomes of the colours in the text; null leaves them.</summary>
    public Inks? Inks { get; init; }

    public bool TabularDigits { get; init; }

    public float LetterSpacing { get; init; }

    public float LineSpacing { get; init; }

    public IEmojiProvider? Emoji { get; init; }
}
