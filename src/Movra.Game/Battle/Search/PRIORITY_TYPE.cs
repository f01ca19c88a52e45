namespace Movra.Game;

/// <summary>The property that puts a unit first in the results of a search.</summary>
public enum PRIORITY_TYPE
{
    INVALID = 0,
    EFFECT_ID = 1,
    HERO_TYPE = 2,
}
