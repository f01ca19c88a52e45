namespace Movra.Game;

/// <summary>Signs in with an id and a password that the game server checks.</summary>
public sealed class KestrumPlatformAdapter : ILoginAdapter
{
    internal const string LastAccount = "kestrumuid";
    private const string Platform = "kestrum";

    private readonly JsonTree m_loginResult = new();

    public string GetLoginPlatformName() => Platform;

    public IEnumerator StartInitLogin(JsonTree ps)
    {
        PriceTexts.Write("US$");
        yield return null;
    }

    public IEnumerator StartLogin(JsonTree req)
    {
        UIKestrumLogin.Show(account =>
            OnLoginReturn(account.GetString("error"), account.GetString("fid"), account.GetString("token"), account.GetString("pw")));
        yield return JsonTree.Create("error", "event_mode");
    }

    private void OnLoginReturn(string error, string userID, string token, string pw)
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
        m_loginResult["login_platform_id"] = Platform;
        PreferenceStore.Current.SetString(LastAccount, userID);
        GlobalManager.instance.eventService.FireEvent("third_party_login_on_success", m_loginResult);
    }
}
