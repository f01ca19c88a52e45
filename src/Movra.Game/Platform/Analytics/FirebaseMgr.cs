namespace Movra.Game;

/// <summary>
/// Connects the game to the phone's service for crash reports, analytics and push messages. Events and exceptions that
/// are logged before <see cref="Init"/> are dropped.
/// </summary>
public class FirebaseMgr : SdkBridge
{
    public const string Service = "com.pelmo.xgoogle.FirebaseBridge";

    private Action<string>? getTokenCb;
    private bool _isInited;

    public static FirebaseMgr instance => GetOrCreate<FirebaseMgr>();

    /// <summary>The token with which the device receives push messages; empty if the service isn't available.</summary>
    public static string s_firebase_token { get; private set; } = "";

    public static void Init() => instance.Connect();

    public static void SaveUIDToLocal(string uid) => Device.Call(Service, "saveUidToLocal", uid);

    public static void SetCrashlyticsString(string key, string value) =>
        Device.Call(Service, nameof(SetCrashlyticsString), key, value);

    public static void SetCrashlyticsInt(string key, int value) =>
        Device.Call(Service, nameof(SetCrashlyticsInt), key, $"{value}");

    public static void SetCrashlyticsUserIdentifier(string uid) =>
        Device.Call(Service, nameof(SetCrashlyticsUserIdentifier), uid);

    public void LogEvent(string eventName, string id, string content) =>
        CallIfReady(nameof(LogEvent), eventName, id, content);

    public void LogAnalyticsEvent(string id, string name, string content) =>
        CallIfReady(nameof(LogAnalyticsEvent), id, name, content);

    public void LogException(string error) => CallIfReady(nameof(LogException), Secrets.Mask(error));

    public void ForceCrash() => CallIfReady(nameof(ForceCrash));

    /// <summary>Requests the push token. The next reply is passed to all callbacks that are waiting.</summary>
    public void GetFirebaseToken(Action<string> callback)
    {
        getTokenCb += callback;
        Device.Call(Service, nameof(GetFirebaseToken));
    }

    /// <summary>Requests the push token in a routine. The last value that the routine yields is the token.</summary>
    public IEnumerator GetFirebaseTokenAsync()
    {
        string? token = null;
        GetFirebaseToken(reply => token = reply);
        yield return Wait.Until(() => token != null);
        yield return token;
    }

    [Callable]
    public void onGetFirebaseToken(string token)
    {
        var callbacks = getTokenCb;
        getTokenCb = null;
        callbacks?.Invoke(token);
    }

    private void Connect()
    {
        if (_isInited)
            return;
        Device.Call(Service, nameof(Init));
        Device.Call(Service, "savePushTokenServerUrl", Config.GetString("firebase_refresh_url"));
        Events.SetEventListener("main_player_create", this, _ => ReportPlayer(Lord!));
        SetCrashlyticsString("device", DeviceInfo.Current.Model);
        SetCrashlyticsInt("memory", DeviceInfo.Current.MemoryMegabytes);
        SetCrashlyticsString("device_platform", DeviceInfo.Current.Platform);
        SetCrashlyticsString("device_language", DeviceInfo.Current.Language);
        GetFirebaseToken(static token => s_firebase_token = token);
        _isInited = true;
    }

    private void ReportPlayer(MainActorController lord)
    {
        SetCrashlyticsUserIdentifier(lord.uidk);
        SetCrashlyticsInt("lv", lord.level);
        SetCrashlyticsInt("vip_lv", lord.vip_level);
        SetCrashlyticsString("name", lord.name);
        SetCrashlyticsString("version", VersionNo.core_version_string);
        SetCrashlyticsString("lang", LocalizationMgr.language);
        LogAnalyticsEvent(lord.uidk, "login", lord.uidk);
    }

    private void CallIfReady(string method, params string[] arguments)
    {
        if (_isInited)
            Device.Call(Service, method, arguments);
    }
}
