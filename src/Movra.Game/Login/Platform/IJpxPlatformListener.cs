namespace Movra.Game;

/// <summary>Hears what the account platform answers. The error is "ok" after a success.</summary>
public interface IJpxPlatformListener
{
    void OnLoginReturn(string error, string userID, string token);

    void OnPayReturn(string userID, string error);
}
