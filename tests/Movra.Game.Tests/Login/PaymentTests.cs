using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Login;

/// <summary>Buying a pack through the account platform, with a real server.</summary>
public class PaymentTests : PlayerTest
{
    private const string Pack = "301";
    private const int Before = 1000;
    private const int PackDiamonds = 620;

    private int _settled, _vipLevel;

    public PaymentTests() : base("{}")
    {
        ResourceManager.clientConfig = JsonTree.Parse(Movra.Engine.Assets.AssetStore.Current.ReadText("client.json"))!;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
        Game.eventService.SetEventListener("order_server_pay_ok", Game, _ => _settled++);
        _vipLevel = Store.GetInt("user_info.vip_lv");
    }

    private int DiamondsOnServer => Request("IndexAction.run").res.GetInt("user_info.score.D");

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Each_order_is_delivered_and_settled(bool isVerified)
    {
        Buy("client_verify", isVerified);
        PassNewLevel(1);
        Buy("client_verify", isVerified);
        WaitFor(() => _settled == 2 && Store.GetInt("user_info.vip_score") == 200);

        Assert.Equal((Before + 2 * PackDiamonds, 10),
            (Store.GetInt("user_info.score.D"), Store.GetInt("bagView.item_list.SPDB4")));
        Assert.Equal(Before + 2 * PackDiamonds, DiamondsOnServer);
    }

    [Fact]
    public void Order_that_found_no_server_is_delivered_once_after_the_next_login()
    {
        Assert.Equal("ok", Request("ShopAction.buyDiamond", "type", Pack).error);
        var order = Order();
        Player.GetPayController().StopAllRoutines();
        Player.GetPayController().RequestPay(order);
        AgreeToPay();

        EnterGame();
        WaitFor(() => _settled == 1);

        Assert.Equal("success", Run<GetResult>(Game.http.GetAsync(order.GetString("get_req")))!.text);
        Assert.Equal(Before + PackDiamonds, DiamondsOnServer);
        Assert.Equal(0, GlobalManager.main_actor!.Need<PlayerLocalStorageController>().GetInt("order_count"));
    }

    [Theory]
    [InlineData("key")]
    [InlineData("price")]
    [InlineData("pack")]
    public void Forged_order_brings_nothing(string forged)
    {
        if (forged == "key")
            ResourceManager.clientConfig["pay_sign_key"] = "guessed";
        var order = forged switch
        {
            "price" => Buy("price", 0.01),
            "pack" => Buy("recharge_id", "302"),
            _ => Buy(),
        };
        WaitFor(() => order.GetString("client_status") == "pay_fail");

        Assert.True(UIMgr.instance.IsUIActive("MessageBox"));
        Assert.Equal((0, Before), (_settled, DiamondsOnServer));
    }

    [Fact]
    public void Pack_is_sold_no_more_often_than_its_limit()
    {
        for (var i = 1; i <= 3; i++)
        {
            Buy("client_verify", false);
            PassNewLevel(i);
        }

        Assert.Equal("msg_code_324", Request("ShopAction.buyDiamond", "type", Pack).error);
    }

    /// <summary>An order may raise the VIP level, which is celebrated as soon as nothing else is shown.</summary>
    private void PassNewLevel(int orders)
    {
        WaitFor(() => _settled == orders && Store.GetInt("user_info.vip_score") == 100 * orders);
        if (Store.GetInt("user_info.vip_lv") is var level && level == _vipLevel)
            return;
        _vipLevel = level;
        Screen("VIPLevelUpUI").CloseUI();
    }

    private static JsonTree Order()
    {
        var order = ConfigManager.Row("payment_pc_h5", Pack).Clone();
        order["recharge_id"] = Pack;
        return order;
    }

    private JsonTree Buy(params ReadOnlySpan<object?> changes)
    {
        Assert.Equal("ok", Request("ShopAction.buyDiamond", "type", Pack).error);
        var order = Order();
        order.Merge(JsonTree.Create(changes));
        Player.GetPayController().RequestPay(order);
        AgreeToPay();
        return order;
    }
}
