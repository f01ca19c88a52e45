namespace Movra.Game;

/// <summary>
/// Base class of adapters that use no external service: the game server checks the identity and its password.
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

    /// <summary>Fires the event that logs the player in, or shows the player the error.</summary>
    protected void FinishLogin(string error, string userID, string token, string pw, string platform)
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
