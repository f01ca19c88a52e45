namespace Movra.Game;

/// <summary>A service with which the player signs in.</summary>
public interface ILoginAdapter
{
    IEnumerator StartInitLogin(JsonTree ps);

    /// <summary>
    /// Signs the player in. The first tree that the routine yields is the result. With the error "ok", it contains the
    /// account. With "event_mode", the event "third_party_login_on_success" delivers the account later.
    /// </summary>
    /// <param name="req">If it contains "ForceLoginOld", the adapter should use the stored account.</param>
    IEnumerator StartLogin(JsonTree req);

    IEnumerator StartLogout()
    {
        yield return null;
    }

    /// <summary>Called when the player wants to quit: asks for confirmation, or leaves that to the service.</summary>
    IEnumerator StartExitGame()
    {
        GlobalManager.instance.AskQuit();
        yield return null;
    }

    string GetLoginPlatformName();
}
