namespace Movra.Game;

/// <summary>
/// The door to the phone's crash reports, analytics and push messages. What comes before <see cref="Init"/> is dropped.
/// </summary>
public class FirebaseMgr : SdkBridge
{
    public const string Service = "com.pelmo.xgoogle.FirebaseBridge";

    private Action<string>? getTokenCb;
    private bool _isInited;

    public static FirebaseMgr instance => Singleton<FirebaseMgr>();

    /// <summary>By which the device gets push messages; empty without the service.</summary>
    public static string s_firebase_token { get; private set; } = "";

    public static void Init() => instance.Connect();

    public static void SaveUIDToLocal(string uid) => Device.Call(Service, "saveUidToLocal", uid);

    public static void SetCrashlyticsString(string key, string value) =>
        Device.Call(Service, nameof(SetCrashlyticsString), key, value);

    public static void SetCrashlyticsInt(string key, int value) =>
        Device.Call(Service, nameof(SetCrashlyticsInt), key, $"{value}");

    public static void SetCrashlyticsUserIdentifier(string uid) =>
        Device.Call(Service, nameof(SetCrashlyticsUserIdentifier), uid);

    public void LogEvent(string eventName, string id, string content) => Tell(nameof(LogEvent), eventName, id, content);

    public void LogAnalyticsEvent(string id, string name, string content) =>
        Tell(nameof(LogAnalyticsEvent), id, name, content);

    public void LogException(string error) => Tell(nameof(LogException), Secrets.Mask(error));

    public void ForceCrash() => Tell(nameof(ForceCrash));

    /// <summary>All who have asked hear the next answer.</summary>
    public void GetFirebaseToken(Action<string> callback)
    {
        getTokenCb += callback;
        Device.Call(Service, nameof(GetFirebaseToken));
    }

    /// <summary>A step routine whose result is the token.</summary>
    public IEnumerator GetFirebaseTokenAsync()
    {
        string? token = null;
        GetFirebaseToken(answer => token = answer);
        yield return Wait.Until(() => token != null);
        yield return token;
    }

    [Callable]
    public void onGetFirebaseToken(string token)
    {
        var asked = getTokenCb;
        getTokenCb = null;
        asked?.Invoke(token);
    }

    private void Connect()
    {
        if (_isInited)
            return;
        Device.Call(Service, nameof(Init));
        Device.Call(Service, "savePushTokenServerUrl", Config.GetString("firebase_refresh_url"));
        Events.SetEventListener("main_player_create", this, _ => DescribePlayer(Lord!));
        SetCrashlyticsString("device", DeviceInfo.Current.Model);
        SetCrashlyticsInt("memory", DeviceInfo.Current.MemoryMegabytes);
        SetCrashlyticsString("device_platform", DeviceInfo.Current.Platform);
        SetCrashlyticsString("device_language", DeviceInfo.Current.Language);
        GetFirebaseToken(static token => s_firebase_token = token);
        _isInited = true;
    }

    private void DescribePlayer(MainActorController lord)
    {
        SetCrashlyticsUserIdentifier(lord.uidk);
        SetCrashlyticsInt("lv", lord.level);
        SetCrashlyticsInt("vip_lv", lord.vip_level);
        SetCrashlyticsString("name", lord.name);
        SetCrashlyticsString("version", VersionNo.core_version_string);
        SetCrashlyticsString("lang", LocalizationMgr.language);
        LogAnalyticsEvent(lord.uidk, "login", lord.uidk);
    }

    private void Tell(string method, params string[] arguments)
    {
        if (_isInited)
            Device.Call(Service, method, arguments);
    }
}
