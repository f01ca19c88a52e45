namespace Movra.Server;

internal sealed class ShopAction : GameAction
{
    /// <summary>Buys items for diamonds.</summary>
    public void buy()
    {
        var (item, count) = (Form.Text("item_id"), Form.Number("item_num"));
        var price = Tables["item_sell"].Number(item + ".D_purchase");
        if (price < 1 || count < 1)
            throw new Refusal("msg_impossible_check");
        Player.Change("D", checked(-price * count));
        Player.Change(item, count);
    }

    /// <summary>The player is about to pay for a pack.</summary>
    public void buyDiamond() => Orders.Announce(Player, Tables, Form.Text("type"));

    /// <summary>What purchases have brought, for a client whose socket missed the notice.</summary>
    public void updateMoney()
    {
        Reply["money"] = Player.Data.At("user_info.score")!.DeepClone();
        Reply["syncItem"] = Orders.TakeDelivered(Player);
    }
}
