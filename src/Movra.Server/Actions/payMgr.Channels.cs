using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Creates orders for payment channels that open a web page. The page is always this server's own, where players pay
/// with play money.
/// </summary>
internal sealed partial class payMgr : GameAction
{
    public void getAlipayOrder()
    {
        Reply["params"] =
            new JsonObject { ["info"] = PayPage.Encode(CreateOrder(Form.Text("order_id"), Form.Id("recharge_id"))) };
        Reply["sign"] = "play-money";
    }

    public void createEmptyOrder()
    {
        var requestedOrder = Form.Tree("order");
        var order = CreateOrder(requestedOrder.Text("c_order_id"), requestedOrder.Text("recharge_id"));
        order["cells"] = PayPage.UrlOf(Services.Address, order);
        order["prepay_id"] = order.Text("c_order_id");
        Reply["order"] = order;
    }

    private JsonObject CreateOrder(string id, string pack) =>
        Player.IdOf(id) == Player.Id && Tables["payment_pc_h5"].ContainsKey(pack)
            ? new JsonObject { ["c_order_id"] = id, ["recharge_id"] = pack }
            : throw RefusalException.Impossible();
}
