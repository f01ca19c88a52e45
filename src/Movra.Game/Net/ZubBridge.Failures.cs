namespace Movra.Game;

public partial class ZubBridge
{
    private const string SignedInElsewhere = "err_code_3";
    private const string NoticeTitle = "word_FriendlyNotice";
    private const string UnreadableReply = "jsonError";
    private const string NoConnection = "service_notice_1", InvalidReply = "service_notice_2";
    // The number of times that a request is sent before its failure is handled.
    private const int m_maxRetryCount = 3;

    /// <summary>
    /// Whether no usable reply came, so that it is unknown whether the server carried out the request.
    /// </summary>
    public static bool IsReplyLost(string error) => error is NoConnection or InvalidReply;

    /// <summary>
    /// Called when a request failed without a usable reply. Sends the request again, up to twice. After that, members
    /// of the request such as "quiet" decide what happens.
    /// </summary>
    /// <param name="handleOverCb">Marks the request as ended, so that the requests waiting behind it are sent.</param>
    public void HandleNetworkError(JsonTree request, string method, JsonTree form, string netError,
        StdCallbackFunc handleOverCb)
    {
        if (IsFromEarlierSession(request))
        {
            handleOverCb();
            EndWithoutHandler(request, method, form, netError, JsonTree.Empty);
            return;
        }
        var failures = request.GetInt("retry_count") + 1;
        if (failures < m_maxRetryCount)
        {
            request["retry_count"] = failures;
            handleOverCb();
            RetryRequest(request);
            Log.Info($"request retry times:{failures} url:{method} error:{netError}");
            return;
        }
        request["retry_count"] = 0;
        Log.Info($"zub network error {method} {netError}");
        var notice = netError == "Internal Server Error" ? InvalidReply : NoConnection;
        if (request.GetBool("quiet"))
        {
            handleOverCb();
            EndWithoutHandler(request, method, form, netError, JsonTree.Empty);
        }
        else if (!request.GetBool("isHandleNetError", true))
        {
            handleOverCb();
            HandleLostReply(request);
            if (GlobalManager.instance.currentBattleState != null)
                CityMgr.instance.EnterCity();
            EndWithoutHandler(request, method, form, netError, JsonTree.Empty);
        }
        else if (request.GetBool("aside") && !request.GetBool("awaited"))
        {
            handleOverCb();
            m_postponedRequests.Enqueue(request);
        }
        else if (request.GetBool("isHandleError") && !IsPlayerRequest(request))
        {
            handleOverCb();
            HandleLostReply(request);
            // Callbacks receive the key of a text for the player; a waiting routine receives the actual error.
            CallHandler(request, method, form, request.GetBool("awaited") ? netError : notice, JsonTree.Empty);
        }
        else
        {
            StartRoutine(RetryAfterNotice(request, method, form, netError, notice, handleOverCb));
        }
    }

    /// <summary>
    /// Shows a notice that no reply came, and sends the request again once the player has closed the notice or another
    /// screen covers it. Requests that wait for this one keep waiting.
    /// </summary>
    private IEnumerator RetryAfterNotice(
        JsonTree request, string method, JsonTree form, string netError, string notice, StdCallbackFunc handleOverCb)
    {
        m_openNotices++;
        UINetworkLoading.Hide("");
        // Show only one notice at a time: two would keep replacing each other.
        yield return Wait.Until(() => IsFromEarlierSession(request) || !UIMgr.instance.IsUIActive(UICommonTip.Screen));
        if (!IsFromEarlierSession(request))
        {
            var isClosed = false;
            UICommonTip.ShowUI(NoticeTitle, notice, _ => isClosed = true);
            // The wait also ends when a screen opens over the notice, because that screen may need a reply itself.
            yield return Wait.Until(static () => UIMgr.instance.GetCurrentUI()?.uiName != UICommonTip.Screen);
            // isClosed is also true if another notice has replaced this one. The other notice then stays open.
            if (!isClosed)
                UIMgr.instance.CloseUI(UICommonTip.Screen);
        }
        m_openNotices--;
        handleOverCb();
        if (IsFromEarlierSession(request))
            EndWithoutHandler(request, method, form, netError, JsonTree.Empty);
        else
            RetryRequest(request);
    }

    /// <summary>
    /// Called when the server replied with an error code. Passes the code to the handler if the handler accepts error
    /// codes. Otherwise returns to the login or, unless the request is "quiet", lets the current game state report the
    /// error.
    /// </summary>
    public void HandleServerLogicalError(JsonTree request, JsonTree resp, string method, JsonTree form,
        StdCallbackFunc handleOverCb)
    {
        var code = resp.GetString("msg");
        handleOverCb();
        if (IsFromEarlierSession(request))
        {
            EndWithoutHandler(request, method, form, code, resp);
            return;
        }
        if (request.GetBool("isHandleError"))
        {
            CallHandler(request, method, form, code, resp);
            if (code == SignedInElsewhere)
                ShowSignedInElsewhereNotice();
            return;
        }
        switch (code)
        {
            case "err_login":
                GoToLogin();
                break;
            case "err_code_1" or SignedInElsewhere:
                ShowSignedOutNotice(code);
                break;
            case var _ when !request.GetBool("quiet"):
                GlobalManager.instance.currentState?.OnServerReturnError(code, resp);
                break;
        }
        EndWithoutHandler(request, method, form, code, resp);
    }

    /// <summary>
    /// Tells the player that the account is now in use on another device, and returns to the login. Does nothing during
    /// the startup and the login, which report this themselves.
    /// </summary>
    public static void ShowSignedInElsewhereNotice()
    {
        if (GlobalManager.instance.currentState is not (KuvUserPlatformLoginState or UpdateState))
            ShowSignedOutNotice(SignedInElsewhere);
    }

    private static void ShowSignedOutNotice(string code) => UICommonTip.ShowSessionEnd(code, static _ =>
    {
        // Also called when another notice of this kind replaces this one. That notice then leads to the login.
        if (!UIMgr.instance.IsUIActive(UICommonTip.Screen))
            GoToLogin();
    });

    /// <summary>
    /// Whether the player triggered the request and waits for its reply. Such a request is sent again until a reply
    /// comes; otherwise the player might repeat the action and pay twice.
    /// </summary>
    private static bool IsPlayerRequest(JsonTree request) =>
        request.GetBool("showLoading") && !request.GetBool("awaited");

    private bool IsFromEarlierSession(JsonTree request) => request.GetInt("session", m_session) != m_session;

    private static void GoToLogin()
    {
        if (GlobalManager.isQuitting || GlobalManager.instance.currentState is UpdateState)
            GlobalManager.LogError("wrong behavoirour updatestate->login state");
        else
            GlobalManager.instance.GotoState("UserPlatformLogin", new JsonTree());
    }
}
