namespace Movra.Game;

/// <summary>The lord's condition: at home, away, dead or captured.</summary>
public enum LordState
{
    LORD_STATE_NULL,
    LORD_STATE_NORMAL,
    LORD_STATE_MARCH,
    LORD_STATE_SHELTER,
    LORD_STATE_DIED,
    LORD_STATE_PRISON,
}
