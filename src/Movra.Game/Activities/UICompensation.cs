namespace Movra.Game;

/// <summary>Shows what the player was given.</summary>
public static class UICompensation
{
    public const int CastleUpgrade = 1;

    /// <summary>Waits for the popups before it.</summary>
    public static void ShowQueue(int type, string title, string tips, string button, JsonTree items) => UIMessageBox.ShowInQueue(tips);
}
