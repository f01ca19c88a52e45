/*
 * Receives the answers of a Huawei sign-in service. A success is read into an account that goes on
 * to LoginSuccess, an error is only logged, and a sign-out leads back to the login.
 */
namespace Movra.Game;

/// <summary>Signs in with a Huawei account.</summary>
public sealed class HmsSignInAdapter : DeviceSignInAdapter
{
    public static HmsSignInAdapter instance => GetOrCreate<HmsSignInAdapter>();

    protected override string Service => "com.android.hmslib.HmsSignInFragment";

    public override string GetLoginPlatformName() => "hms";

    /// <summary>Opens the game's page in the app store.</summary>
    public void GoToMarketDetail() =>
        Services.Call("com.android.hmslib.HmsHelper", "startHuaweiAppGallery",
            ResourceManager.serverConfig.GetString("appID"));

    [Callable]
    public void HmsSignInSuccessCallback(string result_json)
    {
        if (ReadAccount(result_json, "OpenId") is not { } account)
            return;
        // The token has to be in the account before LoginSuccess receives it, and is taken from
        // m_account under a capitalised key.
        account["token"] = m_account.GetString("Token");
        LoginSuccess(account);
    }

    [Callable]
    public void HmsSignInErrorCallback(string error) => Log.Warning("hms sign-in: " + error);

    [Callable]
    public void HmsSignOutCallback(string ret_msg) => UpdateState.GoToLogin();
}
