namespace Movra.Game;

/// <summary>
/// The identity that signed in last on this device and will sign in next time. Anyone who knows a guest's id can play
/// as that guest, because guests have no password. The id is therefore stored encrypted.
/// </summary>
public static class LoginIdentity
{
    private const string PlatformKey = "login_platform_id";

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

    /// <summary>The id of the Apple account to which the identity belongs.</summary>
    public static string as_id
    {
        get => SecretStore.Current.GetString(nameof(as_id));
        set => SecretStore.Current.SetString(nameof(as_id), value);
    }

    /// <summary>The login platform to which the identity belongs.</summary>
    public static string platform
    {
        get => PreferenceStore.Current.GetString(PlatformKey);
        set => PreferenceStore.Current.SetString(PlatformKey, value);
    }

    /// <summary>Clears the id and the platform, but keeps the password and the id of the Apple account.</summary>
    public static void Forget() => userID = platform = "";
}
