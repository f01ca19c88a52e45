using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Login;

/// <summary>Tests buying packs with play money, with the loopback server.</summary>
public class PaymentTests : PlayerTest
{
    private const string PackId = "301";
    private const int InitialDiamonds = 1000;
    private const int PackDiamonds = 620;

    private int _paidOrders, _vipLevel;

    public PaymentTests() : base("{}")
    {
        ResourceManager.clientConfig = JsonTree.Parse(Movra.Engine.Assets.AssetStore.Current.ReadText("client.json"))!;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
        Game.eventService.SetEventListener("order_server_pay_ok", Game, _ => _paidOrders++);
        _vipLevel = Store.GetInt("user_info.vip_lv");
    }

    private int DiamondsOnServer => Request("IndexAction.run").res.GetInt("user_info.score.D");

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Each_paid_order_is_delivered_and_completed(bool isVerified)
    {
        Buy("client_verify", isVerified);
        WaitForPaidOrders(1);
        Buy("client_verify", isVerified);
        WaitFor(() => _paidOrders == 2 && Store.GetInt("user_info.vip_score") == 200);

        Assert.Equal((InitialDiamonds + 2 * PackDiamonds, 10),
            (Store.GetInt("user_info.score.D"), Store.GetInt("bagView.item_list.SPDB4")));
        Assert.Equal(InitialDiamonds + 2 * PackDiamonds, DiamondsOnServer);
    }

    [Fact]
    public void Interrupted_order_is_delivered_once_after_the_next_login()
    {
        Assert.Equal("ok", Request("ShopAction.buyDiamond", "type", PackId).error);
        var order = CreateOrder();
        Player.GetPayController().StopAllRoutines();
        Player.GetPayController().RequestPay(order);
        AgreeToPay();

        EnterGame();
        WaitFor(() => _paidOrders == 1);

        Assert.Equal("success", Run<GetResult>(Game.http.GetAsync(order.GetString("get_req")))!.text);
        Assert.Equal(InitialDiamonds + PackDiamonds, DiamondsOnServer);
        Assert.Equal(0, GlobalManager.main_actor!.Need<PlayerLocalStorageController>().GetInt("order_count"));
    }

    [Theory]
    [InlineData("key")]
    [InlineData("price")]
    [InlineData("pack")]
    public void Forged_order_delivers_nothing(string forgedValue)
    {
        if (forgedValue == "key")
            ResourceManager.clientConfig["pay_sign_key"] = "guessed";
        var order = forgedValue switch
        {
            "price" => Buy("price", 0.01),
            "pack" => Buy("recharge_id", "302"),
            _ => Buy(),
        };
        WaitFor(() => order.GetString("client_status") == "pay_fail");

        Assert.True(UIMgr.instance.IsUIActive("MessageBox"));
        Assert.Equal((0, InitialDiamonds), (_paidOrders, DiamondsOnServer));
    }

    [Fact]
    public void Pack_cannot_be_bought_beyond_its_limit()
    {
        for (var i = 1; i <= 3; i++)
        {
            Buy("client_verify", false);
            WaitForPaidOrders(i);
        }

        Assert.Equal("msg_code_324", Request("ShopAction.buyDiamond", "type", PackId).error);
        InTransaction(static tx => tx.GetPlayer(1).ServerData["day"] = 0);
        Assert.Equal("ok", Request("ShopAction.buyDiamond", "type", PackId).error);
    }

    /// <summary>
    /// Waits until the given number of orders is paid. Closes the screen that opens if an order has raised the VIP
    /// level.
    /// </summary>
    private void WaitForPaidOrders(int count)
    {
        WaitFor(() => _paidOrders == count && Store.GetInt("user_info.vip_score") == 100 * count);
        if (Store.GetInt("user_info.vip_lv") is var level && level == _vipLevel)
            return;
        _vipLevel = level;
        Screen("VIPLevelUpUI").CloseUI();
    }

    private static JsonTree CreateOrder()
    {
        var order = ConfigManager.Row("payment_pc_h5", PackId).Clone();
        order["recharge_id"] = PackId;
        return order;
    }

    private JsonTree Buy(params ReadOnlySpan<object?> changes)
    {
        Assert.Equal("ok", Request("ShopAction.buyDiamond", "type", PackId).error);
        var order = CreateOrder();
        order.Merge(JsonTree.Create(changes));
        Player.GetPayController().RequestPay(order);
        AgreeToPay();
        return order;
    }
}
