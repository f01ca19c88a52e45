namespace Movra.Game;

/// <summary>The groups of units in which a search looks for targets.</summary>
public enum TARGET_CAMP
{
    ENEMY = 0,
    MY_TREAM = 1,
    ENEMY_AND_SELF_TREAM = 2,
    CORPSE = 3,
}
