namespace Movra.Game;

/// <summary>Signs in with the identity used last on this device, or else as a guest.</summary>
public sealed class MobilePlatformAdapter : IdentityLoginAdapter
{
    public override string GetLoginPlatformName() => "mobile";

    public override IEnumerator StartLogin(JsonTree req)
    {
        // Replace a stored identity that can't be used here with this device's guest. Accounts of "pelmo" and "kestrum"
        // are valid only with their own platform. "mobile" is a guest, whose id may not have been saved if the game was
        // killed.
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
        FinishLogin(error, userID, token, pw, LoginIdentity.platform);
}
