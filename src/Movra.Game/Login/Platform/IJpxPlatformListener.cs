namespace Movra.Game;

/// <summary>Receives the replies of the account platform. The error is "ok" after a success.</summary>
public interface IJpxPlatformListener
{
    void OnLoginReturn(string error, string userID, string token);

    void OnPayReturn(string userID, string error);
}
