namespace Movra.Game;

/// <summary>
/// The interface to a customer-support service. This client has no such service, so the methods do nothing.
/// </summary>
public static class AIHelpMgr
{
    /// <summary>Whether a customer-support service is available.</summary>
    public static bool IsAvailable => false;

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
