namespace Movra.Game;

/// <summary>
/// Sends the game's HTTP requests one after another, applies the replies to the player's data and calls the handlers. A
/// request is a record with the members "url" (the action's name), "req" (its form), "act_unique_version" (its id),
/// "session", "handler", "showLoading", "isHandleError" (the handler accepts error codes), "isHandleNetError" (don't
/// give up if no reply comes) and "block" (later requests wait until this one has ended). Some also have "query_data",
/// "php_script", "awaited" (a routine waits for the result), "failed" (called after a failure if the handler isn't
/// called), "aside" (sent in the background) and "quiet" (failures aren't shown to the player).
/// </summary>
public partial class ZubBridge : XSmartBehaviour
{
    private static ZubBridge? _inst;

    private readonly HashSet<string> m_needShowLoadingRequests = [];
    private NET_STATE m_netState;
    private int m_openNotices;
    private int m_runningRequests;

    public static ZubBridge instance => _inst!;

    /// <summary>The token sent with every request after the player has signed in.</summary>
    [NotInTemplate]
    public string access_token { get; set; } = "";

    /// <summary>Proves the player's identity on the game socket; empty if the server doesn't need it.</summary>
    [NotInTemplate]
    public string socket_ticket { get; set; } = "";

    /// <summary>The request that was sent last.</summary>
    public JsonTree? curReq { get; private set; }

    /// <summary>Whether a request is running or waiting to be sent.</summary>
    public bool isBusy => m_runningRequests > 0 || m_requestQueue.Count > 0 || m_retryRequstStack.Count > 0;

    /// <summary>
    /// Shows the loading indicator while a request with "showLoading" is pending, and hides it otherwise. Changes
    /// nothing while an error is being handled.
    /// </summary>
    public void CheckShowLoading()
    {
        if (m_netState == NET_STATE.NET_ERROR)
            return;
        // Don't cover a notice: the indicator locks the input, and the player has to close the notice first.
        if (m_needShowLoadingRequests.Count > 0 && m_openNotices == 0)
            UINetworkLoading.Show("");
        else
            UINetworkLoading.Hide("");
    }

    /// <summary>Applies a reply to the player's data, if a player is signed in.</summary>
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
