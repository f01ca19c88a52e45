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
    /// <param name="handler">Called on success; with <paramref name="isHandleError"/> also for error codes.</param>
    /// <param name="isHandleNetError">If no reply comes, false gives up. True shows a notice and then sends the request
    /// again; or calls the handler, if that takes error codes and <paramref name="showLoading"/> is false.</param>
    /// <param name="msg_block">Later requests wait until this one has ended.</param>
    /// <param name="failed">Called after a failure that the handler isn't called for.</param>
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
    /// Runs code that the player didn't trigger, such as a timer's. Its requests neither lock the input, which would
    /// interrupt a drag, nor delay the player's own. If no reply comes, no notice is shown: the request is sent again
    /// once the server responds, possibly after later requests of the player.
    /// </summary>
    public static void WithBackgroundRequests(Action follow) => Ask(follow, isAside: true);

    /// <summary>
    /// Wraps a callback that runs later. Its requests are then sent in the background only if requests made now are.
    /// </summary>
    public static CsCallbackFunc KeepRequestMode(CsCallbackFunc f)
    {
        var isAside = m_isAside;
        return e => Ask(() => f(e), isAside);
    }

    /// <summary>
    /// Runs code whose requests fail silently: the player is told neither of lost replies nor of error codes. Handlers
    /// that take error codes still get them.
    /// </summary>
    public void WithSilentErrors(Action ask)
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
    /// Called when the player leaves. Requests made so far aren't repeated when they fail, so they can't delay the next
    /// login. Their replies reach neither the next player's data nor their handlers, whose controllers are gone.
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
    /// A step routine that ends when the request has succeeded or failed; its result is a <see cref="ReqResult"/>.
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
