namespace Movra.Game;

/// <summary>
/// Carries the game's HTTP actions: sends them one after another, puts the replies into the player's data and tells the
/// callers. A request is a record of these members: "url" (the action's name), "req" (its form), "handler",
/// "showLoading", "isHandleError" (the handler hears of error codes), "isHandleNetError" (failures are shown or told,
/// not passed over), "block" (those behind it wait for its end), "act_unique_version", "session", and for some
/// "query_data", "php_script", "awaited", "failed" (runs where the handler isn't told), "aside" (nobody waits for it) and
/// "quiet" (the player hears nothing of a failure).
/// </summary>
public partial class ZubBridge : XSmartBehaviour
{
    private static ZubBridge? _inst;

    private readonly HashSet<string> m_needShowLoadingRequests = [];
    private NET_STATE m_netState;
    private int m_openNotices;
    private int m_underWay;

    public static ZubBridge instance => _inst!;

    /// <summary>Goes with every request once the player has signed in.</summary>
    [NotInTemplate]
    public string access_token { get; set; } = "";

    /// <summary>What proves on the game socket who the player is; empty with servers that don't ask for it.</summary>
    [NotInTemplate]
    public string socket_ticket { get; set; } = "";

    /// <summary>The request that was sent last.</summary>
    public JsonTree? curReq { get; private set; }

    /// <summary>Whether a request is under way or waits for its turn.</summary>
    public bool isBusy => m_underWay > 0 || m_requestQueue.Count > 0 || m_retryRequstStack.Count > 0;

    /// <summary>Shows that the game waits for the server while a request that asked for it is under way.</summary>
    public void CheckShowLoading()
    {
        if (m_netState == NET_STATE.NET_ERROR)
            return;
        // The indicator locks the input, and the player has to close a notice for its request to go on.
        if (m_needShowLoadingRequests.Count > 0 && m_openNotices == 0)
            UINetworkLoading.Show("");
        else
            UINetworkLoading.Hide("");
    }

    /// <summary>Puts what a reply tells into the player's data, once there is a player.</summary>
    public void UpdatePropertySet(JsonTree info, string method)
    {
        if (GlobalManager.main_actor is { IsDestroyed: false } actor)
            actor.FindZubPropController()?.UpdatePropertySet(info, method);
    }

    protected override void OnStart()
    {
        _inst = this;
        GlobalManager.instance.http.append_balance_uid_to_url = false;
        ErrorReport.errorTime = ErrorReport.NeverReported;
        StartRoutine(RequestSendMainLoop());
    }
}
