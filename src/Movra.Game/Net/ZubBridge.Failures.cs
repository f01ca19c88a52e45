namespace Movra.Game;

public partial class ZubBridge
{
    private const string Displaced = "err_code_3";
    private const string NoticeTitle = "word_FriendlyNotice";
    private const string Unreadable = "jsonError";
    private const string NoLine = "service_notice_1", NoSense = "service_notice_2";
    private const int m_maxRetryCount = 3;

    /// <summary>Whether no usable answer came, so that nobody knows what the server has done.</summary>
    public static bool IsAnswerLost(string error) => error is NoLine or NoSense;

    /// <summary>
    /// No usable answer came: sends the request again twice, then reports the failure as the request asks for.
    /// </summary>
    /// <param name="handleOverCb">Ends the request; those behind it go on.</param>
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
        var notice = netError == "Internal Server Error" ? NoSense : NoLine;
        if (request.GetBool("quiet"))
        {
            handleOverCb();
            TellWaiting(request, url, req, netError, JsonTree.Empty);
        }
        else if (!request.GetBool("isHandleNetError", true))
        {
            handleOverCb();
            GiveUpAnswer(request);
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
            GiveUpAnswer(request);
            // A handler shows what it hears to the player; a routine also looks at the cause.
            Tell(request, url, req, request.GetBool("awaited") ? netError : notice, JsonTree.Empty);
        }
        else
        {
            StartRoutine(SendAgain(request, url, req, netError, notice, handleOverCb));
        }
    }

    /// <summary>
    /// Tells the player that no answer came. The request stays open, and goes out again once he has closed the notice.
    /// </summary>
    private IEnumerator SendAgain(
        JsonTree request, string url, JsonTree req, string netError, string notice, StdCallbackFunc handleOverCb)
    {
        m_openNotices++;
        UINetworkLoading.Hide("");
        // Two that push each other away would never end.
        yield return Wait.Until(() => IsOfPlayerBefore(request) || !UIMgr.instance.IsUIActive(UICommonTip.Screen));
        if (!IsOfPlayerBefore(request))
        {
            var isClosed = false;
            UICommonTip.ShowUI(NoticeTitle, notice, _ => isClosed = true);
            // What opens over it may need an answer itself.
            yield return Wait.Until(static () => UIMgr.instance.GetCurrentUI()?.uiName != UICommonTip.Screen);
            // Another notice may have taken its place.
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
    /// The server answered with an error code: tells the handler that asked for codes, else the player.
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
    /// The player has signed in elsewhere, so this copy can't play on. The way to the city tells of that by itself.
    /// </summary>
    public static void TellDisplaced()
    {
        if (GlobalManager.instance.currentState is not (KuvUserPlatformLoginState or UpdateState))
            TellSignedOut(Displaced);
    }

    private static void TellSignedOut(string code) => UICommonTip.ShowEnd(code, static _ =>
    {
        // The socket and every refused request tell of it: the next notice only takes the place of this one.
        if (!UIMgr.instance.IsUIActive(UICommonTip.Screen))
            GoToLogin();
    });

    /// <summary>
    /// Whether the player has ordered it and waits for it. It is asked for until its answer comes: he would give the
    /// order again, and pay twice.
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
