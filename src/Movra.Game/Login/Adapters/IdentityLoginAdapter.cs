namespace Movra.Game;

/// <summary>
/// Base of signing in without an outside service: by an identity and its password, which the game server checks.
/// </summary>
public abstract class IdentityLoginAdapter : ILoginAdapter
{
    private readonly JsonTree m_loginResult = new();

    public abstract string GetLoginPlatformName();

    public virtual IEnumerator StartInitLogin(JsonTree ps)
    {
        yield return null;
    }

    public abstract IEnumerator StartLogin(JsonTree req);

    /// <summary>Tells the game who signs in, or the player why nobody does.</summary>
    protected void Announce(string error, string userID, string token, string pw, string platform)
    {
        m_loginResult["error"] = error;
        if (error != "ok")
        {
            UIMgr.instance.ShowMessage(error);
            return;
        }
        m_loginResult["userID"] = userID;
        m_loginResult["userPW"] = pw;
        m_loginResult["token"] = token;
        m_loginResult["user_name"] = "";
        m_loginResult["login_platform_id"] = platform;
        GlobalManager.instance.eventService.FireEvent("third_party_login_on_success", m_loginResult);
    }
}
