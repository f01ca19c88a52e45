namespace Movra.Game;

public enum DiKuaiState
{
    None = 0,
    /// <summary>Part of the city.</summary>
    Unlock = 1,
    /// <summary>It lies off the coast until the current level is won.</summary>
    WaitUnlock = 2,
    /// <summary>Still under the sea.</summary>
    Lock = 3,
}
