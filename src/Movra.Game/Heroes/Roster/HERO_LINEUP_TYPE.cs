namespace Movra.Game;

/// <summary>A hero's row in a formation.</summary>
public enum HERO_LINEUP_TYPE
{
    FRONT = 1,
    MIDDLE = 2,
    BACK = 3,
}
