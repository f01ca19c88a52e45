namespace Movra.Game;

public partial class ZubShopController
{
    /// <summary>Returns copies of all packs of a family, sorted by id. Each copy contains its "id".</summary>
    public static List<JsonTree> GetAllConfigByType(string type) =>
        [.. ConfigManager.Table(Pack.TableName).SubTrees().Where(pack => pack.Row.GetString("type") == type)
            .Select(static pack => CopyOf(pack.Key, "id")).OrderBy(static pack => pack.GetInt("id"))];

    /// <summary>Tells the server which pack the player is buying, then starts the payment.</summary>
    /// <param name="needPopupReward">Whether the delivered goods fly into the bag. Otherwise a separate screen presents
    /// them.</param>
    public void BuyPack(string id, bool needPopupReward = true, Action? onAnnounced = null) => BuyDiamond(id, _ =>
    {
        onAnnounced?.Invoke();
        Object.GetPayController().RequestPay(CopyOf(id, "recharge_id"));
    }, needPopupReward);

    /// <summary>Asks the server to deliver a pack without payment. Only works if debugging is on.</summary>
    public void LocalPayTest(string curBuyPayId)
    {
        if (DebugSettings.IsOn)
            Request("UserAction.testPayment", static _ => Request("ShopAction.updateMoney", null), "p_id", curBuyPayId);
    }

    private static JsonTree CopyOf(string id, string idKey)
    {
        var copy = ConfigManager.GetConfig(Pack.TableName, id)?.Clone() ?? new JsonTree();
        copy[idKey] = id;
        return copy;
    }
}
