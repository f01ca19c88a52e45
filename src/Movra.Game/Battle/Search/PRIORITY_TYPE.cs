namespace Movra.Game;

/// <summary>What puts a unit before all others in a search.</summary>
public enum PRIORITY_TYPE
{
    INVALID = 0,
    EFFECT_ID = 1,
    HERO_TYPE = 2,
}
