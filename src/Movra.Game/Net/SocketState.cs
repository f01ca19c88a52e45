namespace Movra.Game;

public enum SocketState
{
    /// <summary>The client has given up connecting.</summary>
    Close = -1,
    Disconnect = 1,
    Connecting = 2,
    Connected = 3,
    ReConnecting = 4,
}
