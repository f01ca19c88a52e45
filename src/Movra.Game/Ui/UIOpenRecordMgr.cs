namespace Movra.Game;

/// <summary>The history of the screens that the player went through.</summary>
public static class UIOpenRecordMgr
{
    public static void Init()
    {
    }

    /// <summary>Reopens the screen before the present one.</summary>
    public static void BackToLastUI()
    {
    }
}
