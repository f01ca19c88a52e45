namespace Movra.Game;

/// <summary>What an effect circles about.</summary>
public enum SurroundCoordinates
{
    Y = 0,
    X = 1,
    Z = 2,

    /// <summary>An axis that itself turns.</summary>
    XY = 3,

    /// <summary>No axis: it darts between points around the middle.</summary>
    TRIANGLE = 4,
}
