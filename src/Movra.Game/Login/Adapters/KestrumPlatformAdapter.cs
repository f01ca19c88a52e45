/*
 * Leaves the login to a dialog: StartLogin shows it and yields "event_mode" without waiting, and
 * the dialog's callback later runs OnLoginReturn. From there FinishLogin fires the login event or
 * shows the error.
 */
namespace Movra.Game;

/// <summary>Signs in with an id and a password that the player enters.</summary>
public sealed class KestrumPlatformAdapter : IdentityLoginAdapter
{
    internal const string LastAccountKey = "kestrumuid";

    public override string GetLoginPlatformName() => "kestrum";

    public override IEnumerator StartInitLogin(JsonTree ps)
    {
        InitStore();
        yield return null;
    }

    public void InitStore() => PriceTexts.Write("US$");

    public override IEnumerator StartLogin(JsonTree req)
    {
        UIKestrumLogin.Show(account =>
            OnLoginReturn(account.GetString("error"), account.GetString("fid"), account.GetString("token"),
                account.GetString("pw")));
        yield return JsonTree.Create("error", "event_mode");
    }

    public void OnLoginReturn(string error, string userID, string token, string pw)
    {
        // The "ok" from the dialog means only that an id was entered. The id is remembered so that
        // UIKestrumLogin can fill it in next time.
        if (error == "ok")
            PreferenceStore.Current.SetString(LastAccountKey, userID);
        FinishLogin(error, userID, token, pw, GetLoginPlatformName());
    }
}
