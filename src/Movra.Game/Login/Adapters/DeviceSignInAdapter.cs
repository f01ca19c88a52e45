namespace Movra.Game;

/// <summary>
/// Base class of adapters for sign-in services of the phone. A service replies by calling a method of the adapter by
/// name, so the adapter has to be a component of <see cref="GlobalManager.sdk_node"/>.
/// </summary>
public abstract class DeviceSignInAdapter : XSmartBehaviour, ILoginAdapter
{
    private const string LoginWaitingKey = "in_login";

    public LOGIN_ADAPTER_STATE m_state { get; protected set; }

    /// <summary>The last account that the service reported.</summary>
    [NotInTemplate]
    public JsonTree m_account { get; private set; } = new();

    protected static IDeviceServices Services => DeviceInfo.Current.Services;

    protected static bool IsLoginWaiting => PreferenceStore.Current.GetInt(LoginWaitingKey) == 1;

    /// <summary>The name by which the phone knows the service.</summary>
    protected abstract string Service { get; }

    protected virtual string[] SignInArguments => [];

    public abstract string GetLoginPlatformName();

    public IEnumerator StartInitLogin(JsonTree ps)
    {
        Init();
        yield return null;
    }

    public virtual IEnumerator StartLogin(JsonTree req)
    {
        yield return SignIn();
    }

    public virtual IEnumerator StartLogout()
    {
        if (m_state == LOGIN_ADAPTER_STATE.READY)
            Services.Call(Service, "SignOut");
        yield break;
    }

    /// <summary>
    /// Called when the service has identified the player; fires the event that logs the player in or verifies the
    /// account.
    /// </summary>
    public virtual void LoginSuccess(JsonTree account)
    {
        PreferenceStore.Current.SetInt(LoginWaitingKey, 0);
        GlobalManager.instance.eventService.FireEvent("third_party_login_on_success", account);
    }

    /// <summary>
    /// Starts the service's sign-in. Returns the error "event_mode" if an event delivers the account later.
    /// </summary>
    protected JsonTree SignIn()
    {
        Init();
        m_state = LOGIN_ADAPTER_STATE.LOGINING;
        Log.Info("Connecting to Play Service...");
        var isAvailable = Services.CallWithResult(Service, "SignIn", SignInArguments) is not null;
        m_state = LOGIN_ADAPTER_STATE.READY;
        return JsonTree.Create("error", isAvailable ? "event_mode" : DesktopServices.NotAvailable);
    }

    /// <summary>
    /// Stores the account that the service sent, and returns it in the login's format; null if it can't be read.
    /// </summary>
    protected JsonTree? ReadAccount(string result_json, string idKey)
    {
        if (JsonTree.Parse(result_json) is not { } account)
        {
            Log.Error($"{GetLoginPlatformName()}: the account is no JSON object");
            return null;
        }
        m_account = account;
        var deviceId = AccountMgr.GetDeviceUniqueIdentifier();
        return JsonTree.Create(
            "error", "ok", "userID", account.GetString(idKey), "login_d_uid", deviceId,
            "user_name", account.GetString("DisplayName"), "login_platform_id", GetLoginPlatformName());
    }

    /// <summary>Called when the player has signed out of the service, or when that failed.</summary>
    protected static void OnSignedOut(string ret_msg)
    {
        if (JsonTree.Parse(ret_msg) is not { } answer)
            return;
        if (answer.GetString("error") is not "ok" and var error)
            UIMgr.instance.ShowMessage(error);
        else
            UpdateState.GoToLogin();
    }

    protected static T GetOrCreate<T>() where T : DeviceSignInAdapter, new() =>
        GlobalManager.sdk_node.CheckAddComponent<T>();

    private void Init()
    {
        if (m_state == LOGIN_ADAPTER_STATE.NOT_INITED)
            m_state = LOGIN_ADAPTER_STATE.READY;
    }
}
