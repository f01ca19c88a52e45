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
}
