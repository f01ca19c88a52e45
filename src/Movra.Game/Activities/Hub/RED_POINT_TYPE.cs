namespace Movra.Game;

/// <summary>The calendar entries whose badges depend on a count, such as the remaining arena attacks.</summary>
public enum RED_POINT_TYPE
{
    ARENA,
    ANCIENT_ARENA,
    ANCIENT,
}
