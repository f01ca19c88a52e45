namespace Movra.Game;

/// <summary>What the button of a running construction does.</summary>
public enum UpgradeButtonState
{
    None = -1,
    SpeedUp = 0,
    Free = 1,

    /// <summary>Asks the alliance for help.</summary>
    Help = 2,

    /// <summary>Offers to join an alliance that could help.</summary>
    JoinUnion = 3,
}
