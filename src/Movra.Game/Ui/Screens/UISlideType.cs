namespace Movra.Game;

/// <summary>The direction in which an object slides to its position.</summary>
public enum UISlideType
{
    LEFT_TO_RIGHT = 0,
    RIGHT_TO_LEFT = 1,
    TOP_TO_BOTTOM = 2,
    BOTTOM_TO_TOP = 3,
}
