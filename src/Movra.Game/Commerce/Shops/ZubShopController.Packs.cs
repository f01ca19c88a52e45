namespace Movra.Game;

public partial class ZubShopController
{
    /// <summary>Returns copies of all packs of a family, sorted by id. Each copy contains its "id".</summary>
    public static List<JsonTree> GetAllConfigByType(string family) =>
        [.. ConfigManager.Table(Pack.TableName).SubTrees().Where(pack => pack.Row.GetString("type") == family)
            .Select(static pack => CopyRow(pack.Key, "id")).OrderBy(static pack => pack.GetInt("id"))];

    /// <summary>Tells the server which pack the player is buying, then starts the payment.</summary>
    /// <param name="fliesIntoBag">Whether the delivered goods fly into the bag. Otherwise a separate screen presents
    /// them.</param>
    public void BuyPack(string id, bool fliesIntoBag = true, Action? onAnnounced = null) => BuyDiamond(id, _ =>
    {
        onAnnounced?.Invoke();
        Object.GetPayController().RequestPay(CopyRow(id, "recharge_id"));
    }, fliesIntoBag);

    /// <summary>Asks the server to deliver a pack without payment. Only works if debugging is on.</summary>
    public void LocalPayTest(string packId)
    {
        if (DebugSettings.IsOn)
            Request("UserAction.testPayment", static _ => Request("ShopAction.updateMoney", null), "p_id", packId);
    }

    private static JsonTree CopyRow(string id, string idKey)
    {
        var copy = ConfigManager.GetConfig(Pack.TableName, id)?.Clone() ?? new JsonTree();
        copy[idKey] = id;
        return copy;
    }
}
