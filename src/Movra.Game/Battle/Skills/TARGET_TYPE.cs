namespace Movra.Game;

/// <summary>Where a skill looks for its targets.</summary>
public enum TARGET_TYPE
{
    RANGE_BASE_ON_TARGET = 1,
    RANGE_BASE_ON_MYSELF,
    MYSELF,
    SPOT_FRONT = 6,
    RANDOM_SPOT_AROUND_MYSELF,
    RANGE_AROUND_MYSELF,
}
