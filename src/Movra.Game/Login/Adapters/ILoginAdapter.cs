namespace Movra.Game;

/// <summary>A service by which the player signs in. Its operations are step routines.</summary>
public interface ILoginAdapter
{
    IEnumerator StartInitLogin(JsonTree ps);

    /// <summary>
    /// One sign-in; the first tree that it yields is the result. With the error "ok" it tells who the player is, with
    /// "event_mode" the event "third_party_login_on_success" will.
    /// </summary>
    /// <param name="req">"ForceLoginOld" asks for the stored account.</param>
    IEnumerator StartLogin(JsonTree req);

    IEnumerator StartLogout()
    {
        yield return null;
    }

    /// <summary>The player wants to leave the game: asks first, or hands over to the service.</summary>
    IEnumerator StartExitGame()
    {
        GlobalManager.instance.AskQuit();
        yield return null;
    }

    string GetLoginPlatformName();
}
