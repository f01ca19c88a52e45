namespace Movra.Engine.Widgets;

/// <summary>A tag in a text, with its length in characters.</summary>
internal readonly record struct MarkupTag(MarkupKind Kind, int Length)
{
    public bool IsClosing { get; init; }

    public Color Color { get; init; }

    public string? Link { get; init; }
}
