namespace Movra.Game;

/// <summary>How far the measurement of a socket line is.</summary>
public enum CheckSpeedState
{
    NotInit = 0,
    Idle = 1,
    TcpStartConnect = 2,
    SendCheckSpeedMsg = 3,
    CheckSpeedFinish = 4,
    CheckSpeedError = 5,
}
