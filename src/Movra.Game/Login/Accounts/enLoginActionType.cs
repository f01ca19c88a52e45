namespace Movra.Game;

/// <summary>What a sign-in is for.</summary>
public enum enLoginActionType
{
    Login = 0,

    /// <summary>Only finds out which account it is, to bind it or to switch to it.</summary>
    Verify = 1,
}
