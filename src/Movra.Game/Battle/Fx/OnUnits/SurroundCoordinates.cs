namespace Movra.Game;

/// <summary>The axis around which an effect circles.</summary>
public enum SurroundCoordinates
{
    Y = 0,
    X = 1,
    Z = 2,

    /// <summary>An axis in the XY plane that turns by itself.</summary>
    XY = 3,

    /// <summary>No axis: the effect moves in straight lines between random points around the centre.</summary>
    TRIANGLE = 4,
}
