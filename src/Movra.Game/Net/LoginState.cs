namespace Movra.Game;

/// <summary>The progress of the player's login on the game socket.</summary>
public enum LoginState
{
    LoginNo = 0,
    Logining = 1,
    LoginSuccess = 2,
    LoginFail = 3,
    LoginKick = 4,
}
