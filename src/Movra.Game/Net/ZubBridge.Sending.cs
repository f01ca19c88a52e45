namespace Movra.Game;

public partial class ZubBridge
{
    private const int MaxReportLength = 2000;

    private static string AddressOf(JsonTree record, string method)
    {
        var script = record.GetString("php_script") is { Length: > 0 } other ? other : DefaultScript;
        var address = ResourceManager.serverUrl + script;
        if (method.Length > 0)
            address += "?method=" + method;
        foreach (var (key, value) in record.GetSubJsonTree("query_data") ?? JsonTree.Empty)
            address += $"&{key}={XUtil.UrlEncode(JsonTree.TextOf(value))}";
        return address;
    }

    /// <summary>
    /// Sends the requests one after another, failed ones first. It runs once per frame, even while the game is paused.
    /// </summary>
    private IEnumerator RequestSendMainLoop()
    {
        while (true)
        {
            if (!m_retryRequstStack.TryPop(out var record) && !m_requestQueue.TryDequeue(out record))
            {
                yield return null;
                continue;
            }
            var sending = StartRoutine(__Request(record));
            yield return record.GetBool("block", true) ? sending : null;
        }
    }

    private IEnumerator __Request(JsonTree record)
    {
        m_netState = NET_STATE.CONNECT;
        curReq = record;
        var method = record.GetString("url");
        var form = FormOf(record);
        string address;
        try
        {
            address = AddressOf(record, method);
            AddFields(record, form);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            address = $"{ResourceManager.serverUrl}{DefaultScript}?method={method}";
        }
        var shownAddress = Secrets.Mask(address);
        Log.Info($"zub req:{shownAddress},{Secrets.Mask(form.ToString())}");
        var post = this.StartStepRoutine<PostResult>(Post(address, form));
        m_underWay++;
        yield return post.routineHandle;
        m_underWay--;

        var result = post.Value ?? new PostResult(null, post.Error ?? "network unknown error", "");
        Log.Info($"zub res:{shownAddress},{Secrets.Mask(result.text)},{result.text.Length}, error:{result.error}");
        m_needShowLoadingRequests.Remove(record.GetString("act_unique_version"));
        CheckShowLoading();
        var over = false;
        try
        {
            Action take = () => HandleReply(record, method, form, result, End);
            if (record.GetBool("aside"))
                WithBackgroundRequests(take);
            else
                take();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            End();
            TellWaiting(record, method, form, e.Message, JsonTree.Empty);
        }
        while (!over)
            yield return null;

        void End()
        {
            over = true;
            m_netState = NET_STATE.IDLE;
        }
    }

    /// <summary>
    /// Posts the form, but never unencrypted to another machine, even if a server has named the URL: every form holds
    /// a password or a token.
    /// </summary>
    private static IEnumerator Post(string address, JsonTree form) =>
        Uri.TryCreate(address, UriKind.Absolute, out var line) && !WebRequest.IsConfidential(line)
            ? new[] { new PostResult(null, "a line to another machine has to be https", "") }.GetEnumerator()
            : GlobalManager.instance.http.PostAsync(address, form);

    /// <summary>Returns the form of a request; a read-only one is copied first, as fields are added to it.</summary>
    private static JsonTree FormOf(JsonTree record)
    {
        var form = record.GetSubJsonTree("req");
        if (form is { IsReadOnly: false })
            return form;
        form = form?.Clone() ?? new JsonTree();
        record["req"] = form;
        return form;
    }

    private void AddFields(JsonTree record, JsonTree form)
    {
        form["device"] = 2;
        form["act_unique_version"] = LocalUIDGenerator.NextUID();
        // The same each time the request is sent, so that the server doesn't carry it out twice if its reply got lost.
        form["act_request_id"] = record.GetString("act_unique_version");
        if (access_token.Length > 0)
            form["access_token"] = access_token;
        if (GlobalManager.instance.guideMgr is { waitSendRecordId: { } guide } guides)
        {
            form["guide_id"] = guide;
            guides.waitSendRecordId = null;
        }
        if (ResourceManager.serverConfig.GetString("xdebug_key") is { Length: > 0 } debugger)
            form["XDEBUG_SESSION_START"] = debugger;
    }

    private void HandleReply(JsonTree record, string method, JsonTree form, PostResult result, StdCallbackFunc end)
    {
        var reply = result.error == "ok" ? JsonTree.ParseReceived(result.text) : null;
        if (reply is null)
        {
            var headers = result.Headers?.Select(header => string.Concat(header.Value) + "--");
            Log.Info(headers is null ? "headers is null" : "headers:" + string.Concat(headers));
        }
        if (result.error != "ok")
        {
            m_netState = NET_STATE.NET_ERROR;
            HandleNetworkError(record, method, form, result.error, end);
        }
        else if (reply is null)
        {
            end();
            HandleBrokenReply(record, method, form, result.text);
        }
        else if (reply.GetString("msg") is not ("ok" or "success"))
        {
            m_netState = NET_STATE.NET_ERROR;
            HandleServerLogicalError(record, reply, method, form, end);
            ResyncIfNeeded();
        }
        else
        {
            end();
            reply["msg"] = "ok";
            TakeResult(record, method, form, reply);
        }
    }

    private void TakeResult(JsonTree record, string method, JsonTree form, JsonTree reply)
    {
        var info = reply.GetSubJsonTree("info");
        if (IsOfPlayerBefore(record))
        {
            TellWaiting(record, method, form, "ok", info ?? JsonTree.Empty);
            return;
        }
        try
        {
            if (reply.GetInt64("time") is var seconds and not 0)
            {
                var time = TimeMgr.instance.UnixTimeStampToDateTime(seconds);
                Log.Info($"sync server time:{seconds} {time.ToString(CultureInfo.InvariantCulture)}");
                TimeMgr.instance.SyncServerTime(time);
            }
            if (info is not null)
                UpdatePropertySet(info, method);
            CheckAge(reply);
        }
        catch (Exception e)
        {
            // The handler still has to be called, as the action succeeded.
            GlobalManager.LogException(e);
        }
        Tell(record, method, form, "ok", info ?? JsonTree.Empty);
        if (GlobalManager.main_actor is { IsDestroyed: false } actor)
            actor.FindZubPropController()?.TakeCounts(info);
        ResyncIfNeeded();
    }

    private void HandleBrokenReply(JsonTree record, string method, JsonTree form, string text)
    {
        if (record.GetBool("quiet"))
        {
            TellWaiting(record, method, form, Unreadable, JsonTree.Empty);
            return;
        }
        if (record == m_catchUp)
        {
            Tell(record, method, form, Unreadable, JsonTree.Empty);
            return;
        }
        var notice = $"{Localization.Get("Error_Json")} (Error Code: 2020, Error String:{method})";
        // Don't replace an open message box: the player may need its buttons to go on.
        if (UIMgr.instance.IsUIActive("MessageBox"))
            UIMessageBox.ShowInQueue(notice);
        else
            UIMgr.instance.ShowOKMessageBox(notice, null);
        GlobalManager.LogException(
            new InvalidDataException("jsonError " + Secrets.Mask(text[..Math.Min(text.Length, MaxReportLength)])));
        GiveUpReply(record);
        // A handler gets a text to show to the player, a step routine the cause.
        if (record.GetBool("isHandleError") && !record.GetBool("awaited"))
            Tell(record, method, form, notice, JsonTree.Empty);
        else
            TellWaiting(record, method, form, Unreadable, JsonTree.Empty);
    }

    /// <summary>
    /// Ends a request whose handler isn't to be called: lets the step routine that awaits it go on, or else calls
    /// "failed".
    /// </summary>
    private void TellWaiting(JsonTree record, string method, JsonTree form, string error, JsonTree info)
    {
        if (record.GetBool("awaited"))
            Tell(record, method, form, error, info);
        else if (!IsOfPlayerBefore(record))
            Try(record.GetObject("failed") as Action);
    }

    private static void Tell(JsonTree record, string method, JsonTree form, string error, JsonTree info) =>
        Try(() => (record.GetObject("handler") as RequestCallback)?.Invoke(method, form, error, info));

    private static void Try(Action? told)
    {
        try
        {
            told?.Invoke();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }
}
