namespace Movra.Game;

// The way of an order after the store: one request at a time, however many orders there are.
public partial class PayController
{
    private const string NextVerification = "next_verify_time";
    private const string NextPoll = "next_poll_time";
    private const string Polls = "poll_times";
    private const int MaxAnswerLength = 200;

    private static double NextTry => Time.RealNow + ConfigManager.misc.GetFloat("poll_retry_interval", 5);

    private static void StartVerify(JsonTree order)
    {
        order[Status] = Verifying;
        order[NextVerification] = Time.RealNow;
    }

    private static void StartPoll(JsonTree order)
    {
        Log.Info("start poll");
        order[Status] = Polling;
        order[Polls] = 0;
        order[NextPoll] = Time.RealNow;
    }

    /// <summary>
    /// Days are counted across the turn of the year: an order of New Year's Eve is one day old the next morning.
    /// </summary>
    private static bool HasExpired(JsonTree order)
    {
        var today = DeviceClock.Now;
        var days = Math.Abs(today.DayOfYear - order.GetInt("order_day"));
        var lastYear = new DateTime(today.Year - 1, 12, 31).DayOfYear;
        return Math.Min(days, Math.Abs(lastYear - days)) > ConfigManager.misc.GetInt("order_expire_days", 3);
    }

    /// <summary>
    /// Orders are verified only at hosts that the configuration names, and by https unless on this machine.
    /// </summary>
    private static bool IsTrusted(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var url)
            && (url.Scheme == "https" || url.Scheme == "http" && url.IsLoopback)
        && NamedAddresses().Any(known => known.Host == url.Host);

    /// <summary>
    /// A service may have moved since its address was saved: the program's own server has another port each time.
    /// </summary>
    private static string WhereItIsNow(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var saved)
            || NamedAddresses().Any(known => known.Authority == saved.Authority))
            return address;
        var moved = NamedAddresses().FirstOrDefault(known => known.AbsolutePath == saved.AbsolutePath);
        return moved is null ? address : moved.GetLeftPart(UriPartial.Authority) + saved.PathAndQuery;
    }

    private static IEnumerable<Uri> NamedAddresses()
    {
        return AddressesIn(ResourceManager.serverConfig).Concat(AddressesIn(ResourceManager.clientConfig));

        static IEnumerable<Uri> AddressesIn(object? setting) =>
            setting is JsonTree tree ? tree.Values.SelectMany(AddressesIn)
            : Uri.TryCreate(setting as string, UriKind.Absolute, out var address) ? [address]
            : [];
    }

    private IEnumerator ServeOrders()
    {
        var second = Wait.Seconds(1);
        while (true)
        {
            // Orders are added at the end while a request waits, and removed only here.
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
                        SecretStore.Current.Remove(SavedAddress(order));
                        break;
                }
            }
            yield return second;
        }
    }

    private IEnumerator Verify(JsonTree order)
    {
        if (Time.RealNow < order.GetDouble(NextVerification))
            yield break;
        if (HasExpired(order) || !IsTrusted(order.GetString(Address)))
        {
            order[Status] = Failed;
            SaveOrders();
            yield break;
        }
        var request = this.StartStepRoutine<GetResult>(GlobalManager.instance.http.GetAsync(order.GetString(Address)));
        yield return request.routineHandle;
        Log.Info("verify " + request.Value?.error);
        if (request.Value is not { error: "ok" } answer)
        {
            order[NextVerification] = NextTry;
            yield break;
        }
        if (answer.text == "success")
        {
            Events.FireEvent(PaySuccess, order);
        }
        else
        {
            order[Status] = Failed;
            UIMgr.instance.ShowMessageBox(Markup.Escape(answer.text[..Math.Min(answer.text.Length, MaxAnswerLength)]));
        }
        SaveOrders();
    }

    private IEnumerator Poll(JsonTree order)
    {
        if (order.GetInt(Polls) > ConfigManager.misc.GetInt("max_poll_times", 8))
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
        Log.Info($"pay poll return {request.Value?.error},{order.GetInt(Polls)}");
        if (request.Value?.error == "ok")
        {
            foreach (var paid in OrdersIn(Polling))
            {
                paid[Status] = Paid;
                Events.FireEvent("order_server_pay_ok", paid);
            }
            if (is_pelmo_server)
                ShowOwnRewards(request.Value.res.GetSubJsonTreeList("rewards"));
        }
        order.AddInt(Polls, 1);
        order[NextPoll] = NextTry;
    }
}
