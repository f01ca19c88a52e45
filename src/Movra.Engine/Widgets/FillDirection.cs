namespace Movra.Engine.Widgets;

/// <summary>Which way a filled sprite grows.</summary>
public enum FillDirection
{
    Right,
    Left,
    Up,
    Down,

    /// <summary>Around the middle, from the top.</summary>
    Clockwise,
    CounterClockwise,
}
