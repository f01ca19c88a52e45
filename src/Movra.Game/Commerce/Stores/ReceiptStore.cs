namespace Movra.Game;

/// <summary>
/// Base of the app stores, whose purchases the game server verifies by their records. A record is kept, among the
/// player's secrets, from before it is sent until the server has had its say: a kill at any step loses nothing, and the
/// server delivers once.
/// </summary>
/// <param name="action">Verifies a record, which it gets in the <paramref name="recordField"/>.</param>
public abstract class ReceiptStore<T>(string action, string recordField, string keyName) : StorePayAdapter<T>
    where T : ReceiptStore<T>, new()
{
    private const string Finished = "order is finish", OverLimit = "msg_code_804";

    private readonly HashSet<string> m_underWay = [];

    /// <summary>What the store has reported before anybody was signed in.</summary>
    private Action? m_waiting;

    public string PurchaseJson => $"{Lord!.uidk}_{keyName}";

    private List<string> Kept
    {
        get => [.. SecretStore.Current.GetString(PurchaseJson).Split(' ', StringSplitOptions.RemoveEmptyEntries)];
        set
        {
            SecretStore.Current.SetString(PurchaseJson, string.Join(' ', value.Distinct()));
            SecretStore.Current.Save();
        }
    }

    public override void ReplacementOrder(string purchaseJson)
    {
        if (Lord == null)
            return;
        foreach (var record in purchaseJson.Length > 0 ? [purchaseJson] : Kept)
            Send(record, null, null);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Events.SetEventListener("main_player_create", this, _ =>
        {
            var waiting = m_waiting;
            m_waiting = null;
            waiting?.Invoke();
        });
    }

    protected static void Report(string text, string key, string value) =>
        ErrorReport.SendToServer("android_pay", text, JsonTree.Create(key, value), false);

    protected static void Complain(string text, string error) =>
        GlobalManager.LogException(new InvalidOperationException(text), JsonTree.Create("error", error));

    protected static string TextOf(JsonTree purchase) => XUtil.UrlEncode(purchase.ToString());

    protected void OnceSignedIn(Action work)
    {
        if (Lord != null)
            work();
        else
            m_waiting += work;
    }

    protected string Keep(JsonTree purchase)
    {
        var record = TextOf(purchase);
        Kept = [.. Kept, record];
        return record;
    }

    protected void Forget(string record) => Kept = Kept.FindAll(kept => kept != record);

    /// <param name="product">Null for a purchase of an earlier run.</param>
    /// <param name="answered">Hears whether the server is through with the purchase.</param>
    protected void Verify(JsonTree purchase, string? product, Action<bool>? answered = null) =>
        OnceSignedIn(() => Send(Keep(purchase), product, answered));

    /// <param name="product">Null for a record that is sent again.</param>
    private void Send(string record, string? product, Action<bool>? answered)
    {
        if (!m_underWay.Add(record))
        {
            answered?.Invoke(false);
            return;
        }
        var owner = PurchaseJson;
        // Nobody has to wait behind it: its record goes out again until the server has had its say.
        GlobalManager.requestMgr.Request(action, JsonTree.Create(recordField, record), (_, _, error, info) =>
        {
            m_underWay.Remove(record);
            // One who has paid for more than he may buy is told so once, when he buys; his record is dropped the next
            // time.
            var isSettled = error is "ok" or Finished || error == OverLimit && product is null;
            if (isSettled && Lord != null && PurchaseJson == owner)
                Forget(record);
            answered?.Invoke(isSettled);
            if (error == "ok")
                Announce(product, info.GetInt("paytimes"));
            else if (error != Finished)
                Complain($"error {action} {error}", error);
            if (!isSettled)
                UIMgr.instance.ShowMessage(
                    Localization.NameValue(Localization.Get(error), Localization.Get("flag_error")));
        }, showLoading: false, isHandleError: true);
    }

    private static void Announce(string? product, int paytimes)
    {
        if (product != null && Lord is { } lord)
            Events.FireEvent("pay_on_success", JsonTree.Create(
                "actor_uid", lord.uid, "actor_name", lord.name,
                "userID", GlobalManager.instance.userInfo.GetString("userID"),
                "recharge_id", product));
        FunnelManager.RechargeCount(paytimes);
    }
}
