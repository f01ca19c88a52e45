namespace Movra.Game;

/// <summary>
/// The account of the account platform that is stored on this device. Passwords and the guest's id are stored
/// encrypted, because they sign the player in.
/// </summary>
internal static class JpxAccount
{
    public const string Guest = "guest";

    private static PreferenceStore Plain => PreferenceStore.Current;

    private static SecretStore Safe => SecretStore.Current;

    public static string username => Plain.GetString(nameof(username));

    public static string password => Safe.GetString(nameof(password));

    /// <summary>How the account was created: "guest", "jpx" if the player registered it, or empty if unknown.</summary>
    public static string login_mode => Plain.GetString(nameof(login_mode));

    // The account that the platform created for this device. Logging out keeps it.
    public static string guest_username => Plain.GetString(nameof(guest_username));

    public static string guest_password => Safe.GetString(nameof(guest_password));

    public static string login_d_uid
    {
        get => Safe.GetString(nameof(login_d_uid));
        set => Safe.SetString(nameof(login_d_uid), value);
    }

    public static void Store(string name, string secret, string mode)
    {
        Plain.SetString(nameof(username), name);
        Safe.SetString(nameof(password), secret);
        Plain.SetString(nameof(login_mode), mode);
    }

    public static void StoreGuest(string userID, string name, string secret)
    {
        login_d_uid = userID;
        Plain.SetString(nameof(guest_username), name);
        Safe.SetString(nameof(guest_password), secret);
    }
}
