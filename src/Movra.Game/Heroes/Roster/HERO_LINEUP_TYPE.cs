namespace Movra.Game;

/// <summary>Where in a formation a hero stands.</summary>
public enum HERO_LINEUP_TYPE
{
    FRONT = 1,
    MIDDLE = 2,
    BACK = 3,
}
