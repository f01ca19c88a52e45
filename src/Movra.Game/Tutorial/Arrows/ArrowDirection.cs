namespace Movra.Game;

/// <summary>The direction in which the guide arrow points.</summary>
public enum ArrowDirection
{
    NONE = 0,
    BUTTOM = 1,
    TOP = 2,
    LEFT = 3,
    RIGHT = 4,
}
