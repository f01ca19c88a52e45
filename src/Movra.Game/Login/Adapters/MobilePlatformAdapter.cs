namespace Movra.Game;

/// <summary>
/// Signs in without any outside service: as whoever signed in last on this device, else as a guest. The model for the other login
/// adapters.
/// </summary>
public sealed class MobilePlatformAdapter : ILoginAdapter
{
    private readonly JsonTree m_loginResult = new();

    public string GetLoginPlatformName() => "mobile";

    public IEnumerator StartInitLogin(JsonTree ps)
    {
        yield return null;
    }

    public IEnumerator StartLogin(JsonTree req)
    {
        if (LoginIdentity.userID.Length == 0 || LoginIdentity.platform.Length == 0)
        {
            LoginIdentity.userID = AccountMgr.GetDeviceUniqueIdentifier();
            LoginIdentity.platform = GetLoginPlatformName();
        }
        Log.Info("guest login, platform " + LoginIdentity.platform);
        OnLoginReturn("ok", LoginIdentity.userID, "", LoginIdentity.userPW);
        yield return JsonTree.Create("error", "event_mode");
    }

    private void OnLoginReturn(string error, string userID, string token, string pw)
    {
        m_loginResult["error"] = error;
        m_loginResult["userID"] = userID;
        m_loginResult["userPW"] = pw;
        m_loginResult["token"] = token;
        m_loginResult["user_name"] = "";
        m_loginResult["login_platform_id"] = LoginIdentity.platform;
        GlobalManager.instance.eventService.FireEvent("third_party_login_on_success", m_loginResult);
    }
}
