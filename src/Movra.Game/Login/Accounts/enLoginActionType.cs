namespace Movra.Game;

/// <summary>The purpose of a sign-in.</summary>
public enum enLoginActionType
{
    Login = 0,

    /// <summary>Only identifies the account, in order to bind it or switch to it.</summary>
    Verify = 1,
}
