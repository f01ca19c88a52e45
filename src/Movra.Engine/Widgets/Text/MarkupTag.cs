namespace Movra.Engine.Widgets;

/// <summary>One mark of a text with the number of its letters.</summary>
internal readonly record struct MarkupTag(MarkupKind Kind, int Length)
{
    public bool Ends { get; init; }

    public Color Color { get; init; }

    public string? Link { get; init; }
}
