namespace Movra.Game;

public partial class ZubBridge
{
    private const string DefaultScript = "proxy.php";

    private static bool m_isInBackground;

    private readonly Queue<JsonTree> m_requestQueue = new();
    private readonly Stack<JsonTree> m_retryRequstStack = new();
    private int m_session;
    private bool m_isSilent;

    /// <summary>
    /// Requests an action from the server, such as "BuildingAction.buildingUpgrade". Requests are sent one after
    /// another.
    /// </summary>
    /// <param name="handler">Called on success; with <paramref name="isHandleError"/> also for error codes.</param>
    /// <param name="isHandleNetError">Whether to handle a missing reply. If false, the request is given up. If true, a
    /// notice is shown and the request is sent again; but if the handler accepts error codes and <paramref
    /// name="showLoading"/> is false, the handler is called instead.</param>
    /// <param name="msg_block">Whether later requests wait until this one has ended.</param>
    /// <param name="failed">Called after a failure if the handler isn't called.</param>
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
        if (m_isInBackground)
            (record["showLoading"], record["aside"], record["block"]) = (false, true, false);
        if (m_isSilent)
            record["quiet"] = true;
        ShowLoadingFor(record);
        m_requestQueue.Enqueue(record);
    }

    /// <summary>
    /// Runs code that the player didn't trigger, such as a timer's callback. Its requests don't lock the input, which
    /// would interrupt a drag, and don't delay the player's own requests. If no reply comes, no notice is shown: the
    /// request is sent again after the server has replied to another one.
    /// </summary>
    public static void WithBackgroundRequests(Action action) => RunWithMode(action, isInBackground: true);

    /// <summary>
    /// Wraps a callback that runs later, so that its requests are sent in the same way as those of the current code: in
    /// the background if this method is called within <see cref="WithBackgroundRequests"/>.
    /// </summary>
    public static CsCallbackFunc KeepRequestMode(CsCallbackFunc callback)
    {
        var isInBackground = m_isInBackground;
        return e => RunWithMode(() => callback(e), isInBackground);
    }

    /// <summary>
    /// Runs code whose requests fail silently: the player sees no message about lost replies or error codes. Handlers
    /// that accept error codes are still called with them.
    /// </summary>
    public void WithSilentErrors(Action action)
    {
        m_isSilent = true;
        try
        {
            action();
        }
        finally
        {
            m_isSilent = false;
        }
    }

    /// <summary>
    /// Called when the player signs out. Earlier requests are no longer repeated if they fail, so they can't delay the
    /// next login. Their replies don't change the next player's data, and their handlers aren't called, because their
    /// controllers no longer exist.
    /// </summary>
    public void EndSession()
    {
        m_session++;
        (m_isOutdated, m_hasLostReply, m_resyncRequest, m_newestRevision) = (false, false, null, 0);
        m_postponedRequests.Clear();
    }

    /// <summary>Sends a failed request again, before all waiting ones.</summary>
    public void RetryRequest(JsonTree record)
    {
        ShowLoadingFor(record);
        m_retryRequstStack.Push(record);
    }

    /// <summary>
    /// Sends a request and waits until it has succeeded or failed. The routine's result is a <see cref="ReqResult"/>.
    /// </summary>
    /// <param name="query_data">Added to the URL instead of the form.</param>
    public IEnumerator RequestAsync(
        string method,
        JsonTree form,
        bool showLoading = true,
        bool msg_block = true,
        JsonTree? query_data = null,
        string php_script = DefaultScript,
        bool isHandleError = false,
        bool isHandleNetError = false)
    {
        ReqResult? result = null;
        RequestCallback onEnd = (_, _, error, res) => result = new ReqResult(error, res);
        Request(JsonTree.Create(
            "url", method, "req", form, "handler", onEnd, "showLoading", showLoading,
            "isHandleError", isHandleError, "isHandleNetError", isHandleNetError,
            "up_compress", false, "block", msg_block, "act_unique_version", LocalUIDGenerator.NextUID(),
            "query_data", query_data, "php_script", php_script, "awaited", true));
        while (result is null)
            yield return null;
        yield return result;
    }

    private static void RunWithMode(Action action, bool isInBackground)
    {
        var wasInBackground = m_isInBackground;
        m_isInBackground = isInBackground;
        try
        {
            action();
        }
        finally
        {
            m_isInBackground = wasInBackground;
        }
    }

    private void ShowLoadingFor(JsonTree record)
    {
        if (record.GetBool("showLoading"))
            m_needShowLoadingRequests.Add(record.GetString("act_unique_version"));
        CheckShowLoading();
    }
}
