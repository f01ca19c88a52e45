namespace Movra.Game;

public enum SocketState
{
    /// <summary>Connecting was given up.</summary>
    Close = -1,
    Disconnect = 1,
    Connecting = 2,
    Connected = 3,
    ReConnecting = 4,
}
