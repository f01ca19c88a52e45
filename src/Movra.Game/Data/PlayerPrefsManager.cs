namespace Movra.Game;

/// <summary>Preferences that can expire, such as "do not ask again today".</summary>
public static class PlayerPrefsManager
{
    private static PreferenceStore Store => PreferenceStore.Current;

    public static int GetInt(string key, int default_value = 0) =>
        CheckKeyIsActive(key) ? Store.GetInt(key, default_value) : default_value;

    public static string GetString(string key, string default_value = "") =>
        CheckKeyIsActive(key) ? Store.GetString(key, default_value) : default_value;

    public static float GetFloat(string key, float default_value = 0) =>
        CheckKeyIsActive(key) ? Store.GetFloat(key, default_value) : default_value;

    /// <summary>
    /// Stores a value that expires after the given time. With 0 seconds, the key's previous expiry time stays in force.
    /// </summary>
    public static void SetInt(string key, int value, int active_seconds = 0)
    {
        Store.SetInt(key, value);
        SetKeyActiveTime(key, active_seconds);
    }

    public static void SetString(string key, string value, int active_seconds = 0)
    {
        Store.SetString(key, value);
        SetKeyActiveTime(key, active_seconds);
    }

    public static void SetFloat(string key, float value, int active_seconds = 0)
    {
        Store.SetFloat(key, value);
        SetKeyActiveTime(key, active_seconds);
    }

    public static bool CheckKeyIsActive(string key) =>
        GetKeyActiveTime(key, 0) is var end && (end < 1 || GetTotalScondes(DeviceClock.Now) < end);

    public static void SetKeyActiveTime(string key, int active_seconds)
    {
        if (active_seconds >= 1)
            Store.SetInt(ExpiryKey(key), GetTotalScondes(DeviceClock.Now.AddSeconds(active_seconds)));
    }

    /// <summary>
    /// Returns when a value expires, in seconds of local time since 1970, or the default if it doesn't expire.
    /// </summary>
    public static int GetKeyActiveTime(string key, int default_value) => Store.GetInt(ExpiryKey(key), default_value);

    public static int GetTotalScondes(DateTime time) => (int)Math.Round((time - DateTime.UnixEpoch).TotalSeconds);

    private static string ExpiryKey(string key) => "active_time." + key;
}
