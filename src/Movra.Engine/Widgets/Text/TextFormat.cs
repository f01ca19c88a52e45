using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>The settings for laying out a text.</summary>
internal readonly record struct TextFormat
{
    public Font? Font { get; init; }

    public bool Bold { get; init; }

    public float Size { get; init; }

    /// <summary>The width at which lines are broken; 0 for no limit.</summary>
    public float MaxWidth { get; init; }

    /// <summary>The maximum number of lines, after which the text ends with an ellipsis; 0 for no limit.</summary>
    public int MaxLines { get; init; }

    public bool HasMarkup { get; init; }

    /// <summary>The colours that replace those set in the text; null keeps them.</summary>
    public Inks? Inks { get; init; }

    public bool TabularDigits { get; init; }

    public float LetterSpacing { get; init; }

    public float LineSpacing { get; init; }

    public IEmojiProvider? Emoji { get; init; }
}
