namespace Movra.Game;

/// <summary>How far a battle is.</summary>
public enum BATTLE_STATE
{
    IDLE = 0,
    START = 1,
    END = 2,
}
