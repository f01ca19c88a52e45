namespace Movra.Game;

/// <summary>Sends the client's errors to the game server.</summary>
public static class ErrorReport
{
    public static void SendExceptionToServer(Exception ex, JsonTree? ctx, bool activelyReport)
    {
    }
}
