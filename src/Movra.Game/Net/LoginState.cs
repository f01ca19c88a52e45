namespace Movra.Game;

/// <summary>How far the player's login on the game socket is.</summary>
public enum LoginState
{
    LoginNo = 0,
    Logining = 1,
    LoginSuccess = 2,
    LoginFail = 3,
    LoginKick = 4,
}
