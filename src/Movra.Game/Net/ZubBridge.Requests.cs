namespace Movra.Game;

public partial class ZubBridge
{
    private const string DefaultScript = "proxy.php";

    private static bool m_isAside;

    private readonly Queue<JsonTree> m_requestQueue = new();
    private readonly Stack<JsonTree> m_retryRequstStack = new();
    private int m_session;
    private bool m_isQuiet;

    /// <summary>
    /// Asks the server for an action such as "BuildingAction.buildingUpgrade"; requests go out one after another.
    /// </summary>
    /// <param name="handler">Hears of a success, and of error codes with <paramref name="isHandleError"/>.</param>
    /// <param name="isHandleNetError">When no answer comes: true shows a notice and sends it again, or, where nobody
    /// waits behind the indicator, tells a handler that hears of error codes; false passes over it.</param>
    /// <param name="msg_block">Those behind it wait for its end.</param>
    /// <param name="failed">Runs after a refusal or an unreadable reply that the player has been told of.</param>
    public void Request(
        string method,
        JsonTree req,
        RequestCallback? handler,
        bool showLoading = true,
        bool isHandleError = false,
        bool isHandleNetError = true,
        bool compress_msg = false,
        bool msg_block = true,
        Action? failed = null) => Request(JsonTree.Create(
            "url", method, "req", req, "handler", handler, "failed", failed, "showLoading", showLoading,
            "isHandleError", isHandleError, "isHandleNetError", isHandleNetError,
            "up_compress", compress_msg, "block", msg_block, "act_unique_version", LocalUIDGenerator.NextUID()));

    public void Request(JsonTree record)
    {
        record["session"] = m_session;
        if (m_isAside)
            (record["showLoading"], record["aside"], record["block"]) = (false, true, false);
        if (m_isQuiet)
            record["quiet"] = true;
        ShowLoadingFor(record);
        m_requestQueue.Enqueue(record);
    }

    /// <summary>
    /// Does what news or a timer brings about. The player waits for nothing that it asks for: that neither locks the input,
    /// which would take from his hand what he is dragging, nor holds up his orders. Nor is he told that no answer came: it
    /// is asked for again once the server answers, after what he has ordered meanwhile.
    /// </summary>
    public static void AskAside(Action follow) => Ask(follow, isAside: true);

    /// <summary>
    /// For what is done later: it asks as it would now, be it aside or for the player, whatever calls it then.
    /// </summary>
    public static CsCallbackFunc AskAsNow(CsCallbackFunc f)
    {
        var isAside = m_isAside;
        return e => Ask(() => f(e), isAside);
    }

    /// <summary>
    /// Asks for what the player hasn't asked to see. He is told neither that no answer came nor of a refusal, unless a
    /// handler hears of those.
    /// </summary>
    public void AskQuietly(Action ask)
    {
        m_isQuiet = true;
        try
        {
            ask();
        }
        finally
        {
            m_isQuiet = false;
        }
    }

    /// <summary>
    /// The player has left: what was asked until now isn't sent again when it fails, and so can't hold up the next
    /// login. Its answers reach neither the next player's data nor their handlers, whose controllers have gone.
    /// </summary>
    public void EndSession()
    {
        m_session++;
        (m_isBehind, m_hasMissed, m_catchUp, m_newest) = (false, false, null, 0);
        m_putOff.Clear();
    }

    /// <summary>Sends a failed request again, before all others.</summary>
    public void RetryRequest(JsonTree req)
    {
        ShowLoadingFor(req);
        m_retryRequstStack.Push(req);
    }

    /// <summary>
    /// A step routine that ends when the request has, however that was; its result is a <see cref="ReqResult"/>.
    /// </summary>
    /// <param name="query_data">Goes into the address instead of the form.</param>
    public IEnumerator RequestAsync(
        string url,
        JsonTree postdata,
        bool showLoading = true,
        bool msg_block = true,
        JsonTree? query_data = null,
        string php_script = DefaultScript,
        bool isHandleError = false,
        bool isHandleNetError = false)
    {
        ReqResult? result = null;
        RequestCallback over = (_, _, error, res) => result = new ReqResult(error, res);
        Request(JsonTree.Create(
            "url", url, "req", postdata, "handler", over, "showLoading", showLoading,
            "isHandleError", isHandleError, "isHandleNetError", isHandleNetError,
            "up_compress", false, "block", msg_block, "act_unique_version", LocalUIDGenerator.NextUID(),
            "query_data", query_data, "php_script", php_script, "awaited", true));
        while (result is null)
            yield return null;
        yield return result;
    }

    private static void Ask(Action ask, bool isAside)
    {
        var wasAside = m_isAside;
        m_isAside = isAside;
        try
        {
            ask();
        }
        finally
        {
            m_isAside = wasAside;
        }
    }

    private void ShowLoadingFor(JsonTree record)
    {
        if (record.GetBool("showLoading"))
            m_needShowLoadingRequests.Add(record.GetString("act_unique_version"));
        CheckShowLoading();
    }
}
