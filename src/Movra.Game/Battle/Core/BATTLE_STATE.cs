namespace Movra.Game;

/// <summary>The stages of a battle.</summary>
public enum BATTLE_STATE
{
    IDLE = 0,
    START = 1,
    END = 2,
}
