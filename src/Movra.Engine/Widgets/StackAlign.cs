namespace Movra.Engine.Widgets;

/// <summary>Where children stand in the room that they leave.</summary>
public enum StackAlign
{
    /// <summary>At the left or at the top.</summary>
    Start,
    Center,
    End,

    /// <summary>The first at the start, the last at the end, the others evenly between.</summary>
    Spread,
}
