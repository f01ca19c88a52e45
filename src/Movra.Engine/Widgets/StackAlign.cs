namespace Movra.Engine.Widgets;

/// <summary>How children are aligned when there is more space than they need.</summary>
public enum StackAlign
{
    /// <summary>At the left or at the top.</summary>
    Start,
    Center,
    End,

    /// <summary>
    /// The first child at the start, the last one at the end, and the others at equal distances in between.
    /// </summary>
    Spread,
}
