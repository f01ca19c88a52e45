namespace Movra.Game;

public partial class ZubShopController
{
    /// <summary>Copies of a family's packs, each with its "id", in the order of those numbers.</summary>
    public static List<JsonTree> GetAllConfigByType(string type) =>
        [.. ConfigManager.Table(Pack.Table).SubTrees().Where(pack => pack.Row.GetString("type") == type)
            .Select(static pack => CopyOf(pack.Key, "id")).OrderBy(static pack => pack.GetInt("id"))];

    /// <summary>Announces a pack, then pays for it.</summary>
    /// <param name="needPopupReward">The goods fly into the bag; otherwise an offer's own screen presents them.</param>
    public void BuyPack(string id, bool needPopupReward = true, Action? announced = null) => BuyDiamond(id, _ =>
    {
        announced?.Invoke();
        Object.GetPayController().RequestPay(CopyOf(id, "recharge_id"));
    }, needPopupReward);

    /// <summary>For developers: has a pack delivered without paying.</summary>
    public void LocalPayTest(string curBuyPayId)
    {
        if (DebugSettings.IsOn)
            Request("UserAction.testPayment", static _ => Request("ShopAction.updateMoney", null), "p_id", curBuyPayId);
    }

    private static JsonTree CopyOf(string id, string idKey)
    {
        var copy = ConfigManager.GetConfig(Pack.Table, id)?.Clone() ?? new JsonTree();
        copy[idKey] = id;
        return copy;
    }
}
