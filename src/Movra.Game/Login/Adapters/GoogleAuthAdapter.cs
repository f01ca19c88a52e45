/*
 * Supplies the service name and the client id from the server config for a Google sign-in, and
 * receives the service's answers through callbacks. A success is read into an account that goes on
 * to LoginSuccess, while an error is only logged.
 */
namespace Movra.Game;

/// <summary>Signs in with a Google account.</summary>
public sealed class GoogleAuthAdapter : AnonymousSignInAdapter
{
    public static GoogleAuthAdapter instance => GetOrCreate<GoogleAuthAdapter>();

    protected override string Service => "com.pelmo.xgoogle.GoogleSignInFragment";

    protected override string[] SignInArguments => [ResourceManager.serverConfig.GetString("google_client_id")];

    public override string GetLoginPlatformName() => "google";

    /// <summary>Opens the game's page in the app store.</summary>
    public void GoToMarketDetail() => Services.Call(Service, "goToGoogleMarket");

    [Callable]
    public void GoogleSignInSuccessCallback(string result_json)
    {
        // If ReadAccount yields no account, the method stops here: m_error keeps its value and no
        // login starts.
        if (ReadAccount(result_json, "Id") is not { } account)
            return;
        m_error = "ok";
        LoginSuccess(account);
    }

    [Callable]
    public void GoogleSignInErrorCallback(string error) => Log.Warning("google sign-in: " + error);

    [Callable]
    public void GoogleSignOutCallback(string ret_msg) => OnSignedOut(ret_msg);
}
