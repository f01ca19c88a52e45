namespace Movra.Game;

/// <summary>
/// Signs in as whoever signed in last on this device, else as a guest. The model for the other login adapters.
/// </summary>
public sealed class MobilePlatformAdapter : IdentityLoginAdapter
{
    public override string GetLoginPlatformName() => "mobile";

    public override IEnumerator StartLogin(JsonTree req)
    {
        // An account that a server keeps itself is no other's business. And a killed game may have saved that the guest
        // is next, but not yet his id.
        if (LoginIdentity.platform is "mobile" or "pelmo" or "kestrum")
            LoginIdentity.userID = LoginIdentity.userPW = "";
        if (LoginIdentity.userID.Length == 0 || LoginIdentity.platform.Length == 0)
        {
            LoginIdentity.userID = AccountMgr.GetDeviceUniqueIdentifier();
            LoginIdentity.platform = GetLoginPlatformName();
        }
        Log.Info("guest login, platform " + LoginIdentity.platform);
        OnLoginReturn("ok", LoginIdentity.userID, "", null, LoginIdentity.userPW);
        yield return JsonTree.Create("error", "event_mode");
    }

    public void OnLoginReturn(string error, string userID, string token, string? as_id, string pw) =>
        Announce(error, userID, token, pw, LoginIdentity.platform);
}
