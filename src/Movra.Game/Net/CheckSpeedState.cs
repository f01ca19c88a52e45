namespace Movra.Game;

/// <summary>The progress of a <see cref="SocketCheckSpeed"/>.</summary>
public enum CheckSpeedState
{
    NotInit = 0,
    Idle = 1,
    TcpStartConnect = 2,
    SendCheckSpeedMsg = 3,
    CheckSpeedFinish = 4,
    CheckSpeedError = 5,
}
