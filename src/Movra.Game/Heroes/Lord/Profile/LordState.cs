namespace Movra.Game;

/// <summary>Where the lord is.</summary>
public enum LordState
{
    LORD_STATE_NULL,
    LORD_STATE_NORMAL,
    LORD_STATE_MARCH,
    LORD_STATE_SHELTER,
    LORD_STATE_DIED,
    LORD_STATE_PRISON,
}
