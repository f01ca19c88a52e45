namespace Movra.Game;

// Processes orders after the payment. Only one request runs at a time, no matter how many orders there are.
public partial class PayController
{
    private const string NextVerification = "next_verify_time";
    private const string NextPoll = "next_poll_time";
    private const string PollCount = "poll_times";
    private const int MaxReplyLength = 200;

    private static double NextAttempt => Time.RealNow + ConfigManager.misc.GetFloat("poll_retry_interval", 5);

    private static void StartVerify(JsonTree order)
    {
        order[Status] = Verifying;
        order[NextVerification] = Time.RealNow;
    }

    private static void StartPoll(JsonTree order)
    {
        Log.Info("start poll");
        order[Status] = Polling;
        order[PollCount] = 0;
        order[NextPoll] = Time.RealNow;
    }

    /// <summary>
    /// Whether an order is too old to be verified. Counts across the turn of the year: on 1 January, an order of 31
    /// December is one day old.
    /// </summary>
    private static bool HasExpired(JsonTree order)
    {
        var today = DeviceClock.Now;
        var days = Math.Abs(today.DayOfYear - order.GetInt("order_day"));
        var daysOfLastYear = new DateTime(today.Year - 1, 12, 31).DayOfYear;
        return Math.Min(days, Math.Abs(daysOfLastYear - days)) > ConfigManager.misc.GetInt("order_expire_days", 3);
    }

    /// <summary>
    /// Whether an order may be verified at a URL. The configuration has to contain the URL's host, and HTTPS is
    /// required except on this machine.
    /// </summary>
    private static bool IsTrusted(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var url)
            && (url.Scheme == "https" || url.Scheme == "http" && url.IsLoopback)
        && GetConfiguredUrls().Any(known => known.Host == url.Host);

    /// <summary>
    /// Returns the current URL of a service whose URL was saved earlier. For example, the loopback server has a
    /// different port each time it starts.
    /// </summary>
    private static string GetCurrentUrl(string savedUrl)
    {
        if (!Uri.TryCreate(savedUrl, UriKind.Absolute, out var saved)
            || GetConfiguredUrls().Any(known => known.Authority == saved.Authority))
            return savedUrl;
        var moved = GetConfiguredUrls().FirstOrDefault(known => known.AbsolutePath == saved.AbsolutePath);
        return moved is null ? savedUrl : moved.GetLeftPart(UriPartial.Authority) + saved.PathAndQuery;
    }

    private static IEnumerable<Uri> GetConfiguredUrls()
    {
        return FindUrls(ResourceManager.serverConfig).Concat(FindUrls(ResourceManager.clientConfig));

        static IEnumerable<Uri> FindUrls(object? setting) =>
            setting is JsonTree tree ? tree.Values.SelectMany(FindUrls)
            : Uri.TryCreate(setting as string, UriKind.Absolute, out var address) ? [address]
            : [];
    }

    private IEnumerator ProcessOrders()
    {
        var oneSecond = Wait.Seconds(1);
        while (true)
        {
            // Uses an index, which stays valid while a request runs, because other code only adds orders at the end.
            for (var i = 0; i < m_orderMap.Count; i++)
            {
                var (id, order) = m_orderMap.GetAt(i);
                switch (order.GetString(Status))
                {
                    case Verifying:
                        yield return Verify(order);
                        break;
                    case Polling:
                        yield return Poll(order);
                        break;
                    case Paid or Failed:
                        Log.Info("remove order " + id);
                        m_orderMap.RemoveAt(i--);
                        SecretStore.Current.Remove(GetUrlKey(order));
                        break;
                }
            }
            yield return oneSecond;
        }
    }

    private IEnumerator Verify(JsonTree order)
    {
        if (Time.RealNow < order.GetDouble(NextVerification))
            yield break;
        if (HasExpired(order) || !IsTrusted(order.GetString(VerificationUrl)))
        {
            order[Status] = Failed;
            SaveOrders();
            yield break;
        }
        var request =
            this.StartStepRoutine<GetResult>(GlobalManager.instance.http.GetAsync(order.GetString(VerificationUrl)));
        yield return request.routineHandle;
        Log.Info("verify " + request.Value?.error);
        if (request.Value is not { error: "ok" } reply)
        {
            order[NextVerification] = NextAttempt;
            yield break;
        }
        if (reply.text == "success")
        {
            Events.FireEvent(PaySuccess, order);
        }
        else
        {
            order[Status] = Failed;
            UIMgr.instance.ShowMessageBox(Markup.Escape(reply.text[..Math.Min(reply.text.Length, MaxReplyLength)]));
        }
        SaveOrders();
    }

    private IEnumerator Poll(JsonTree order)
    {
        if (order.GetInt(PollCount) > ConfigManager.misc.GetInt("max_poll_times", 8))
        {
            order[Status] = Failed;
            Log.Warning("pay poll time out");
            yield break;
        }
        if (Time.RealNow < order.GetDouble(NextPoll))
            yield break;
        var action = is_pelmo_server ? "/pay/queryOrderResult" : "ShopAction.updateMoney";
        var request = this.StartStepRoutine<ReqResult>(GlobalManager.requestMgr.RequestAsync(action, new JsonTree()));
        yield return request.routineHandle;
        Log.Info($"pay poll return {request.Value?.error},{order.GetInt(PollCount)}");
        if (request.Value?.error == "ok")
        {
            foreach (var paid in OrdersIn(Polling))
            {
                paid[Status] = Paid;
                Events.FireEvent("order_server_pay_ok", paid);
            }
            if (is_pelmo_server)
                ShowRewards(request.Value.res.GetSubJsonTreeList("rewards"));
        }
        order.AddInt(PollCount, 1);
        order[NextPoll] = NextAttempt;
    }
}
