namespace Movra.Game;

/// <summary>
/// Base class of the app stores. The store describes each purchase in a record, which the game server verifies. The
/// record is saved among the player's secrets before it is sent, and deleted once the server has settled the purchase.
/// So no purchase is lost if the game is closed, and the server delivers each one only once.
/// </summary>
/// <param name="action">The action that verifies a purchase. It receives the record in the field <paramref
/// name="recordField"/>.</param>
public abstract class ReceiptPayAdapter<T>(string action, string recordField, string keyName) : StorePayAdapter<T>
    where T : ReceiptPayAdapter<T>, new()
{
    private const string Finished = "order is finish", OverLimit = "msg_code_804";

    private readonly HashSet<string> m_sending = [];

    /// <summary>Actions that wait until a player has signed in.</summary>
    private Action? m_actionsAfterSignIn;

    public string SavedRecordsKey => $"{Lord!.uidk}_{keyName}";

    private List<string> SavedRecords
    {
        get => [.. SecretStore.Current.GetString(SavedRecordsKey).Split(' ', StringSplitOptions.RemoveEmptyEntries)];
        set
        {
            SecretStore.Current.SetString(SavedRecordsKey, string.Join(' ', value.Distinct()));
            SecretStore.Current.Save();
        }
    }

    public override void ReplacementOrder(string purchaseJson)
    {
        if (Lord == null)
            return;
        foreach (var record in purchaseJson.Length > 0 ? [purchaseJson] : SavedRecords)
            Send(record, null, null);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Events.SetEventListener("main_player_create", this, _ =>
        {
            var actions = m_actionsAfterSignIn;
            m_actionsAfterSignIn = null;
            actions?.Invoke();
        });
    }

    protected static void Report(string text, string key, string value) =>
        ErrorReport.SendToServer("android_pay", text, JsonTree.Create(key, value), false);

    protected static void LogError(string text, string error) =>
        GlobalManager.LogException(new InvalidOperationException(text), JsonTree.Create("error", error));

    protected static string Encode(JsonTree purchase) => XUtil.UrlEncode(purchase.ToString());

    protected void RunWhenSignedIn(Action onSignedIn)
    {
        if (Lord != null)
            onSignedIn();
        else
            m_actionsAfterSignIn += onSignedIn;
    }

    protected string SaveRecord(JsonTree purchase)
    {
        var record = Encode(purchase);
        SavedRecords = [.. SavedRecords, record];
        return record;
    }

    protected void DeleteRecord(string record) =>
        SavedRecords = SavedRecords.FindAll(savedRecord => savedRecord != record);

    /// <param name="product">The purchased product; null for a purchase from an earlier session.</param>
    /// <param name="onReply">Receives whether the server has settled the purchase.</param>
    protected void Verify(JsonTree purchase, string? product, Action<bool>? onReply = null) =>
        RunWhenSignedIn(() => Send(SaveRecord(purchase), product, onReply));

    /// <param name="product">The purchased product; null if the record is sent again.</param>
    private void Send(string record, string? product, Action<bool>? onReply)
    {
        if (!m_sending.Add(record))
        {
            onReply?.Invoke(false);
            return;
        }
        var recordsKey = SavedRecordsKey;
        // Shows no loading screen: the record is sent again until the server has settled the purchase.
        GlobalManager.requestMgr.Request(action, JsonTree.Create(recordField, record), (_, _, status, reply) =>
        {
            m_sending.Remove(record);
            // If the player has bought more than allowed, a new purchase shows the error and keeps its record. When the
            // record is sent again, it is deleted without a message.
            var isSettled = status is "ok" or Finished || status == OverLimit && product is null;
            if (isSettled && Lord != null && SavedRecordsKey == recordsKey)
                DeleteRecord(record);
            onReply?.Invoke(isSettled);
            if (status == "ok")
                ReportPayment(product, reply.GetInt("paytimes"));
            else if (status != Finished)
                LogError($"error {action} {status}", status);
            if (!isSettled)
                UIMgr.instance.ShowMessage(
                    Localization.NameValue(Localization.Get(status), Localization.Get("flag_error")));
        }, showLoading: false, isHandleError: true);
    }

    private static void ReportPayment(string? product, int paytimes)
    {
        if (product != null && Lord is { } lord)
            Events.FireEvent("pay_on_success", JsonTree.Create(
                "actor_uid", lord.uid, "actor_name", lord.name,
                "userID", GlobalManager.instance.userInfo.GetString("userID"),
                "recharge_id", product));
        FunnelManager.RechargeCount(paytimes);
    }
}
