namespace Movra.Game;

/// <summary>The calendar entries whose red points depend on a count, such as the arena attacks that are left.</summary>
public enum RED_POINT_TYPE
{
    ARENA,
    ANCIENT_ARENA,
    ANCIENT,
}
