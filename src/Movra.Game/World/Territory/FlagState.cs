namespace Movra.Game;

/// <summary>The state of an alliance's building on the map.</summary>
public enum FlagState
{
    FLAG_STATE_NULL,
    FLAG_STATE_BUILDING,
    FLAG_STATE_NORMAL,
    FLAG_STATE_FIRE,
    FLAG_STATE_DAMAGE,
    FLAG_STATE_INVALID,
    FLAG_STATE_CAN_COLLECT,
    FLAG_STATE_COLLECTING,
    FLAG_STATE_REMOVE,
}
