namespace Movra.Game;

public partial class ZubBridge
{
    private const int MaxReportLength = 2000;

    private static string GetUrl(JsonTree record, string method)
    {
        var script = record.GetString("php_script") is { Length: > 0 } requestedScript
            ? requestedScript : DefaultScript;
        var url = ResourceManager.serverUrl + script;
        if (method.Length > 0)
            url += "?method=" + method;
        foreach (var (key, value) in record.GetSubJsonTree("query_data") ?? JsonTree.Empty)
            url += $"&{key}={XUtil.UrlEncode(JsonTree.ToText(value))}";
        return url;
    }

    /// <summary>
    /// Sends the waiting requests in order, failed ones first. After a request with "block", the next one is only sent
    /// once that request has ended. Runs even while the game is paused.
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
        var form = GetForm(record);
        string url;
        try
        {
            url = GetUrl(record, method);
            AddFields(record, form);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            url = $"{ResourceManager.serverUrl}{DefaultScript}?method={method}";
        }
        var maskedUrl = Secrets.Mask(url);
        Log.Info($"zub req:{maskedUrl},{Secrets.Mask(form.ToString())}");
        var post = this.StartStepRoutine<PostResult>(Post(url, form));
        m_runningRequests++;
        yield return post.routineHandle;
        m_runningRequests--;

        var result = post.Value ?? new PostResult(null, post.Error ?? "network unknown error", "");
        Log.Info($"zub res:{maskedUrl},{Secrets.Mask(result.text)},{result.text.Length}, error:{result.error}");
        m_needShowLoadingRequests.Remove(record.GetString("act_unique_version"));
        CheckShowLoading();
        var hasEnded = false;
        try
        {
            Action handle = () => HandleReply(record, method, form, result, End);
            if (record.GetBool("aside"))
                WithBackgroundRequests(handle);
            else
                handle();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            End();
            EndWithoutHandler(record, method, form, e.Message, JsonTree.Empty);
        }
        while (!hasEnded)
            yield return null;

        void End()
        {
            hasEnded = true;
            m_netState = NET_STATE.IDLE;
        }
    }

    /// <summary>
    /// Posts the form. Refuses to send it unencrypted to another machine, even if a server has named the URL, because
    /// every form contains a password or a token.
    /// </summary>
    private static IEnumerator Post(string address, JsonTree form) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && !WebRequest.IsConfidential(uri)
            ? new[] { new PostResult(null, "requests to another machine have to use https", "") }.GetEnumerator()
            : GlobalManager.instance.http.PostAsync(address, form);

    /// <summary>Returns the form of a request. Copies a read-only form first, because fields are added to it.</summary>
    private static JsonTree GetForm(JsonTree record)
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
        // This id stays the same if the request is sent again, so that the server doesn't carry out the request twice.
        form["act_request_id"] = record.GetString("act_unique_version");
        if (access_token.Length > 0)
            form["access_token"] = access_token;
        if (GlobalManager.instance.guideMgr is { waitSendRecordId: { } guideId } guideMgr)
        {
            form["guide_id"] = guideId;
            guideMgr.waitSendRecordId = null;
        }
        if (ResourceManager.serverConfig.GetString("xdebug_key") is { Length: > 0 } debugKey)
            form["XDEBUG_SESSION_START"] = debugKey;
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
            HandleUnreadableReply(record, method, form, result.text);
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
            ApplyReply(record, method, form, reply);
        }
    }

    private void ApplyReply(JsonTree record, string method, JsonTree form, JsonTree reply)
    {
        var info = reply.GetSubJsonTree("info");
        if (IsFromEarlierSession(record))
        {
            EndWithoutHandler(record, method, form, "ok", info ?? JsonTree.Empty);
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
            ResyncIfOutOfOrder(reply);
        }
        catch (Exception e)
        {
            // The handler still has to be called, because the server has carried out the request.
            GlobalManager.LogException(e);
        }
        CallHandler(record, method, form, "ok", info ?? JsonTree.Empty);
        if (GlobalManager.main_actor is { IsDestroyed: false } actor)
            actor.FindZubPropController()?.ApplyProgress(info);
        ResyncIfNeeded();
    }

    private void HandleUnreadableReply(JsonTree record, string method, JsonTree form, string text)
    {
        if (record.GetBool("quiet"))
        {
            EndWithoutHandler(record, method, form, UnreadableReply, JsonTree.Empty);
            return;
        }
        if (record == m_resyncRequest)
        {
            CallHandler(record, method, form, UnreadableReply, JsonTree.Empty);
            return;
        }
        var notice = $"{Localization.Get("Error_Json")} (Error Code: 2020, Error String:{method})";
        // Don't replace an open message box, because the player may need its buttons.
        if (UIMgr.instance.IsUIActive("MessageBox"))
            UIMessageBox.ShowInQueue(notice);
        else
            UIMgr.instance.ShowOKMessageBox(notice, null);
        GlobalManager.LogException(
            new InvalidDataException("jsonError " + Secrets.Mask(text[..Math.Min(text.Length, MaxReportLength)])));
        HandleLostReply(record);
        // Callbacks receive a text for the player; a waiting routine receives the actual error.
        if (record.GetBool("isHandleError") && !record.GetBool("awaited"))
            CallHandler(record, method, form, notice, JsonTree.Empty);
        else
            EndWithoutHandler(record, method, form, UnreadableReply, JsonTree.Empty);
    }

    /// <summary>
    /// Ends a request without passing a reply to its handler. A routine that waits for the request continues. Otherwise
    /// "failed" is called, unless the player has signed out since.
    /// </summary>
    private void EndWithoutHandler(JsonTree record, string method, JsonTree form, string error, JsonTree info)
    {
        if (record.GetBool("awaited"))
            CallHandler(record, method, form, error, info);
        else if (!IsFromEarlierSession(record))
            RunAndLogErrors(record.GetObject("failed") as Action);
    }

    private static void CallHandler(JsonTree record, string method, JsonTree form, string error, JsonTree info) =>
        RunAndLogErrors(() => (record.GetObject("handler") as RequestCallback)?.Invoke(method, form, error, info));

    private static void RunAndLogErrors(Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }
}
