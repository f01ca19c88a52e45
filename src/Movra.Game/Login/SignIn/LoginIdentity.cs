namespace Movra.Game;

/// <summary>
/// Who signed in on this device last, and so who does the next time. A guest has no password: whoever knows the id can
/// play as him. So it is kept as safe as one.
/// </summary>
public static class LoginIdentity
{
    private const string Platform = "login_platform_id";

    public static string userID
    {
        get => SecretStore.Current.GetString(nameof(userID));
        set => SecretStore.Current.SetString(nameof(userID), value);
    }

    public static string userPW
    {
        get => SecretStore.Current.GetString(nameof(userPW));
        set => SecretStore.Current.SetString(nameof(userPW), value);
    }

    /// <summary>The Apple account behind the identity.</summary>
    public static string as_id
    {
        get => SecretStore.Current.GetString(nameof(as_id));
        set => SecretStore.Current.SetString(nameof(as_id), value);
    }

    /// <summary>Where the identity comes from.</summary>
    public static string platform
    {
        get => PreferenceStore.Current.GetString(Platform);
        set => PreferenceStore.Current.SetString(Platform, value);
    }

    /// <summary>The next sign-in begins without an identity. The password stays.</summary>
    public static void Forget() => userID = platform = "";
}
