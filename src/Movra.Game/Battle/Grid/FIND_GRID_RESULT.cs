namespace Movra.Game;

public enum FIND_GRID_RESULT
{
    /// <summary>The unit already stands in the right cell.</summary>
    REACH = 0,
    NO_SPACE = 1,
    FOUND = 2,
}
