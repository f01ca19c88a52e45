namespace Movra.Game;

public partial class ZubBridge
{
    private const string Displaced = "err_code_3";
    private const string NoticeTitle = "word_FriendlyNotice";
    private const string Unreadable = "jsonError";
    private const string NoConnection = "service_notice_1", InvalidReply = "service_notice_2";
    private const int m_maxRetryCount = 3;

    /// <summary>Whether no usable reply came, so that the server may or may not have carried out the request.</summary>
    public static bool IsReplyLost(string error) => error is NoConnection or InvalidReply;

    /// <summary>
    /// Called when no usable reply came: sends the request again, up to twice, then reports the failure in the way that
    /// the request asks for.
    /// </summary>
    /// <param name="handleOverCb">Ends the request, so that those waiting behind it are sent.</param>
    public void HandleNetworkError(JsonTree request, string url, JsonTree req, string netError,
        StdCallbackFunc handleOverCb)
    {
        if (IsOfPlayerBefore(request))
        {
            handleOverCb();
            TellWaiting(request, url, req, netError, JsonTree.Empty);
            return;
        }
        var failures = request.GetInt("retry_count") + 1;
        if (failures < m_maxRetryCount)
        {
            request["retry_count"] = failures;
            handleOverCb();
            RetryRequest(request);
            Log.Info($"request retry times:{failures} url:{url} error:{netError}");
            return;
        }
        request["retry_count"] = 0;
        Log.Info($"zub network error {url} {netError}");
        var notice = netError == "Internal Server Error" ? InvalidReply : NoConnection;
        if (request.GetBool("quiet"))
        {
            handleOverCb();
            TellWaiting(request, url, req, netError, JsonTree.Empty);
        }
        else if (!request.GetBool("isHandleNetError", true))
        {
            handleOverCb();
            GiveUpReply(request);
            if (GlobalManager.instance.currentBattleState != null)
                CityMgr.instance.EnterCity();
            TellWaiting(request, url, req, netError, JsonTree.Empty);
        }
        else if (request.GetBool("aside") && !request.GetBool("awaited"))
        {
            handleOverCb();
            m_putOff.Enqueue(request);
        }
        else if (request.GetBool("isHandleError") && !IsOrder(request))
        {
            handleOverCb();
            GiveUpReply(request);
            // A handler gets a text to show to the player, a step routine the cause.
            Tell(request, url, req, request.GetBool("awaited") ? netError : notice, JsonTree.Empty);
        }
        else
        {
            StartRoutine(SendAgain(request, url, req, netError, notice, handleOverCb));
        }
    }

    /// <summary>
    /// Shows a notice that no reply came, and sends the request again once the player has closed it. Those waiting
    /// behind the request go on waiting until then.
    /// </summary>
    private IEnumerator SendAgain(
        JsonTree request, string url, JsonTree req, string netError, string notice, StdCallbackFunc handleOverCb)
    {
        m_openNotices++;
        UINetworkLoading.Hide("");
        // One notice at a time: two would keep replacing each other.
        yield return Wait.Until(() => IsOfPlayerBefore(request) || !UIMgr.instance.IsUIActive(UICommonTip.Screen));
        if (!IsOfPlayerBefore(request))
        {
            var isClosed = false;
            UICommonTip.ShowUI(NoticeTitle, notice, _ => isClosed = true);
            // A page that opens over the notice ends the wait too, as it may need a reply itself.
            yield return Wait.Until(static () => UIMgr.instance.GetCurrentUI()?.uiName != UICommonTip.Screen);
            // If another notice has replaced this one, that stays open: isClosed is true then.
            if (!isClosed)
                UIMgr.instance.CloseUI(UICommonTip.Screen);
        }
        m_openNotices--;
        handleOverCb();
        if (IsOfPlayerBefore(request))
            TellWaiting(request, url, req, netError, JsonTree.Empty);
        else
            RetryRequest(request);
    }

    /// <summary>
    /// Called when the server replied with an error code: passes it to the handler if that takes codes, else shows it.
    /// </summary>
    public void HandleServerLogicalError(JsonTree request, JsonTree resp, string url, JsonTree req,
        StdCallbackFunc handleOverCb)
    {
        var code = resp.GetString("msg");
        handleOverCb();
        if (IsOfPlayerBefore(request))
        {
            TellWaiting(request, url, req, code, resp);
            return;
        }
        if (request.GetBool("isHandleError"))
        {
            Tell(request, url, req, code, resp);
            if (code == Displaced)
                TellDisplaced();
            return;
        }
        switch (code)
        {
            case "err_login":
                GoToLogin();
                break;
            case "err_code_1" or Displaced:
                TellSignedOut(code);
                break;
            case var _ when !request.GetBool("quiet"):
                GlobalManager.instance.currentState?.OnServerReturnError(code, resp);
                break;
        }
        TellWaiting(request, url, req, code, resp);
    }

    /// <summary>
    /// Tells the player that the account is now in use on another device, and returns to the login. Does nothing during
    /// the start and the login, which report that themselves.
    /// </summary>
    public static void TellDisplaced()
    {
        if (GlobalManager.instance.currentState is not (KuvUserPlatformLoginState or UpdateState))
            TellSignedOut(Displaced);
    }

    private static void TellSignedOut(string code) => UICommonTip.ShowEnd(code, static _ =>
    {
        // Also called when the next such notice replaces this one: the socket and every refused request show one.
        if (!UIMgr.instance.IsUIActive(UICommonTip.Screen))
            GoToLogin();
    });

    /// <summary>
    /// Whether the player triggered the request and waits for it. It is then sent again until a reply comes: otherwise
    /// the player might repeat the order, and pay twice.
    /// </summary>
    private static bool IsOrder(JsonTree request) => request.GetBool("showLoading") && !request.GetBool("awaited");

    private bool IsOfPlayerBefore(JsonTree request) => request.GetInt("session", m_session) != m_session;

    private static void GoToLogin()
    {
        if (GlobalManager.isQuitting || GlobalManager.instance.currentState is UpdateState)
            GlobalManager.LogError("wrong behavoirour updatestate->login state");
        else
            GlobalManager.instance.GotoState("UserPlatformLogin", new JsonTree());
    }
}
