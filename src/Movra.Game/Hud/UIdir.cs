namespace Movra.Game;

/// <summary>The areas of the main screen that hold entrances.</summary>
public enum UIdir
{
    UP = 1,
    BOTTOM = 2,
    LEFT = 3,
    RIGHT = 4,
    RIGHT_TOP = 5,
}
