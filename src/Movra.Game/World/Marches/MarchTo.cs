namespace Movra.Game;

/// <summary>The current state of a march.</summary>
public enum MarchTo
{
    MARCH_TO_NULL,
    MARCH_TO_OUT,
    MARCH_TO_BACK,
    MARCH_TO_END,
    MARCH_TO_STAY,
}
