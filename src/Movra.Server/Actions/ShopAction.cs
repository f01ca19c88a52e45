namespace Movra.Server;

internal sealed partial class ShopAction : GameAction
{
    /// <summary>Buys items for diamonds.</summary>
    public void buy()
    {
        if (Form.Tree("item") is not { } requestedItems)
            Buy(Form.Id("item_id"), Form.Int("item_num"));
        else if (ActionForm.ParseCounts(requestedItems) is { Count: > 0 } items)
            items.ForEach(item => Buy(ActionForm.CheckId(item.Id), item.Amount));
        else
            throw new RefusalException("formation_noSelectN");
    }

    /// <summary>Buys an offer of the VIP store, up to its daily limit.</summary>
    public void buyVipStore()
    {
        var (id, count) = (Form.Id("id"), Form.Int("num"));
        if (Tables["vip_store"][id] is not { } offer || count < 1)
            throw new RefusalException("msg_impossible_check");
        if (Player.Data.Int("user_info.vip_lv") < offer.Int("need_vip"))
            throw new RefusalException("msg_code_102");
        Player.ServerData.CountPurchase("vip_store." + id, count, offer.Long("buy_limit"), "msg_code_804");
        Player.ChangeGoods("D", -offer.Long("sell_price") * count);
        Player.ChangeGoods(offer.Text("item"), offer.Long("num") * count);
    }

    /// <summary>Called before the player pays for a pack. Refuses if he can't buy it now.</summary>
    public void buyDiamond() => Orders.Announce(Player, Tables, Form.Id("type"));

    /// <summary>
    /// Returns the balance and the delivered purchases, for clients that missed the push about the delivery.
    /// </summary>
    public void updateMoney()
    {
        Reply["money"] = Player.Data.At("user_info.score")!.DeepClone();
        Reply["syncItem"] = Orders.TakeDelivered(Player);
    }

    private void Buy(string item, long count)
    {
        var price = Tables["item_sell"].Long(item + ".D_purchase");
        if (price < 1 || count < 1 || count > Tables["item_sell"].Long(item + ".D_num_limit"))
            throw RefusalException.Impossible();
        Player.ChangeGoods("D", checked(-price * count));
        Player.ChangeGoods(item, count);
    }
}
