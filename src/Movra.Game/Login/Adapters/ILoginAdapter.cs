namespace Movra.Game;

/// <summary>A service with which the player signs in. Its operations are step routines.</summary>
public interface ILoginAdapter
{
    IEnumerator StartInitLogin(JsonTree ps);

    /// <summary>
    /// Signs the player in. The first tree that the routine yields is the result: with the error "ok" it contains the
    /// account; with "event_mode" the event "third_party_login_on_success" will bring the account.
    /// </summary>
    /// <param name="req">"ForceLoginOld" in it asks for the stored account.</param>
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
