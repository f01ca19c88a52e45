namespace Movra.Game;

/// <summary>The state of an island around the city.</summary>
public enum DiKuaiState
{
    None = 0,
    /// <summary>Part of the city.</summary>
    Unlock = 1,
    /// <summary>Off the coast, until the player wins the current level.</summary>
    WaitUnlock = 2,
    /// <summary>Still under the sea.</summary>
    Lock = 3,
}
