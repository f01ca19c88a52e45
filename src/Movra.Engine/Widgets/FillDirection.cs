namespace Movra.Engine.Widgets;

/// <summary>The direction in which a filled sprite grows.</summary>
public enum FillDirection
{
    Right,
    Left,
    Up,
    Down,

    /// <summary>Around the centre like the hand of a clock, starting at the top.</summary>
    Clockwise,
    CounterClockwise,
}
