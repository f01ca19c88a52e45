namespace Movra.Game;

/// <summary>
/// The account that is stored on this device for the account platform. Passwords and the guest's id are stored
/// encrypted, because they sign the player in.
/// </summary>
internal static class JpxAccount
{
    public const string Guest = "guest";

    private static PreferenceStore Preferences => PreferenceStore.Current;

    private static SecretStore EncryptedStore => SecretStore.Current;

    public static string username => Preferences.GetString(nameof(username));

    public static string password => EncryptedStore.GetString(nameof(password));

    /// <summary>How the account was created: "guest", "jpx" if the player registered it, or empty if unknown.</summary>
    public static string login_mode => Preferences.GetString(nameof(login_mode));

    // The guest account that the platform created for this device, with "login_d_uid" as its id. Logging out keeps it.
    public static string guest_username => Preferences.GetString(nameof(guest_username));

    public static string guest_password => EncryptedStore.GetString(nameof(guest_password));

    public static string login_d_uid
    {
        get => EncryptedStore.GetString(nameof(login_d_uid));
        set => EncryptedStore.SetString(nameof(login_d_uid), value);
    }

    public static void Store(string name, string secret, string mode)
    {
        Preferences.SetString(nameof(username), name);
        EncryptedStore.SetString(nameof(password), secret);
        Preferences.SetString(nameof(login_mode), mode);
    }

    public static void StoreGuest(string userID, string name, string secret)
    {
        login_d_uid = userID;
        Preferences.SetString(nameof(guest_username), name);
        EncryptedStore.SetString(nameof(guest_password), secret);
    }
}
