namespace Movra.Game;

/// <summary>
/// Sends the game's HTTP actions one after another, applies the replies to the player's data and calls the handlers. A
/// request is a record with the members "url" (the action's name), "req" (its form), "act_unique_version" (its id),
/// "session", "handler", "showLoading", "isHandleError" (error codes go to the handler), "isHandleNetError" (a missing
/// reply isn't ignored) and "block" (later requests wait for its end). Some also have "query_data", "php_script",
/// "awaited" (by a step routine), "failed" (called after a failure that the handler isn't called for), "aside" (sent in
/// the background) and "quiet" (failures aren't shown to the player).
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

    /// <summary>Proves the player's identity on the game socket; empty if the server doesn't need it.</summary>
    [NotInTemplate]
    public string socket_ticket { get; set; } = "";

    /// <summary>The request that was sent last.</summary>
    public JsonTree? curReq { get; private set; }

    /// <summary>Whether a request is under way or waits for its turn.</summary>
    public bool isBusy => m_underWay > 0 || m_requestQueue.Count > 0 || m_retryRequstStack.Count > 0;

    /// <summary>Shows the loading indicator while a request with "showLoading" is pending, else hides it.</summary>
    public void CheckShowLoading()
    {
        if (m_netState == NET_STATE.NET_ERROR)
            return;
        // Not over a notice: the indicator locks the input, and the player has to close the notice first.
        if (m_needShowLoadingRequests.Count > 0 && m_openNotices == 0)
            UINetworkLoading.Show("");
        else
            UINetworkLoading.Hide("");
    }

    /// <summary>Applies a reply to the player's data, if there is a player.</summary>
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
