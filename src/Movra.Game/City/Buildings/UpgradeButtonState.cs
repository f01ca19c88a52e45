namespace Movra.Game;

/// <summary>What the button on a building under construction does.</summary>
public enum UpgradeButtonState
{
    None = -1,
    SpeedUp = 0,
    Free = 1,

    /// <summary>Asks the alliance for help.</summary>
    Help = 2,

    /// <summary>Suggests joining an alliance, whose members could help.</summary>
    JoinUnion = 3,
}
