namespace Movra.Game;

public enum NET_STATE
{
    IDLE = 0,
    CONNECT = 1,
    NET_ERROR = 2,
}
