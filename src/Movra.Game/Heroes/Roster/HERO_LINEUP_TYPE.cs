namespace Movra.Game;

/// <summary>The row of a formation that a hero fights in.</summary>
public enum HERO_LINEUP_TYPE
{
    FRONT = 1,
    MIDDLE = 2,
    BACK = 3,
}
