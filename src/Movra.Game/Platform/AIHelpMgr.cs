namespace Movra.Game;

/// <summary>Where a customer-support service would be told of the game and the player. This client has none.</summary>
public static class AIHelpMgr
{
    /// <summary>Whether there is anybody to ask.</summary>
    public static bool IsThere => false;

    public static void Init()
    {
    }

    public static void UpdateUserInfo()
    {
    }

    public static void ShowConversation()
    {
    }
}
