namespace Movra.Game;

/// <summary>The counters of the calendar.</summary>
public enum RED_POINT_TYPE
{
    ARENA,
    ANCIENT_ARENA,
    ANCIENT,
}
