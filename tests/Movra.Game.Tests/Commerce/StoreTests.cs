using System.Text.Json.Nodes;
using Movra.Engine.Device;
using Movra.Engine.Preferences;
using Movra.Game.Tests.Login;
using Movra.Server;

namespace Movra.Game.Tests.Commerce;

/// <summary>The phone's stores and the pay pages. The loopback server asks no store, so its verdict on a receipt is planted.</summary>
public class StoreTests : ServerTest
{
    private const string Pack = "301", Verify = "MobileAction.androidExcPurchase";
    private const string Purchase = """{"productId":"p1","signature":"s","originalJson":"{\"orderId\":\"7\"}"}""";

    private readonly TestServices _phone = new();
    private int _announced;

    public StoreTests()
    {
        DeviceInfo.Current.Services = _phone;
        EnterGame();
        Game.eventService.SetEventListener("pay_on_success", Game, _ => _announced++);
    }

    private static SceneObject Player => GlobalManager.main_actor!;

    private static bool HasReceipt => SecretStore.Current.GetString(GooglePayPrimeAdapter.instance.PurchaseJson).Length > 0;

    [Theory]
    [InlineData("ok", 1, false)]
    [InlineData("order is finish", 0, false)]
    [InlineData("msg_cantPay", 0, true)]
    public void A_receipt_is_kept_until_the_server_is_through_with_it(string verdict, int announced, bool isKept)
    {
        BeginPurchase();
        Tell("purchaseSucceededEvent", Purchase);
        Assert.True(HasReceipt, "the store forgets what is consumed");

        Faults.Http(Verify, new Fault.ErrorCode(verdict, new JsonObject()));
        Tell("consumePurchaseSucceededEvent", Purchase);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);

        Assert.Equal((announced, isKept), (_announced, HasReceipt));
    }

    [Fact]
    public void A_purchase_that_was_cut_short_is_verified_after_the_next_login()
    {
        BeginPurchase();
        Tell("purchaseSucceededEvent", Purchase);

        Faults.Http(Verify, new Fault.ErrorCode("ok", new JsonObject()));
        EnterGame().GetZubPropController()!.InitLoginProperty(Ask("IndexAction.run").res);

        WaitFor(() => !HasReceipt);
    }

    [Fact]
    public void A_cancelled_purchase_makes_way_for_the_next()
    {
        BeginPurchase();
        Tell("purchaseFailedEvent", """{"error":"cancelled","response":-1005}""");
        Player.GetPayController()!.RequestPay(Order());
        Host.Run(0.1f);

        Assert.Equal(2, _phone.Calls.Count(call => call == "purchaseProduct"));
    }

    [Fact]
    public void A_pay_page_delivers_its_order_once()
    {
        var before = Diamonds();
        ResourceManager.serverConfig["alipay_gateway"] = Server.Address + "gateway.do";
        UserPlatformMgr.instance.currentPayAdapter = AliPayAdapter.instance;
        Assert.Equal("ok", Ask("ShopAction.buyDiamond", "type", Pack).error);
        Player.GetPayController()!.RequestPay(Order());
        WaitFor(() => DeviceInfo.Current.LastUrl.Length > 0);
        Assert.Equal(before, Diamonds());

        using var browser = new HttpClient();
        for (var i = 0; i < 2; i++)
            browser.Send(new HttpRequestMessage(HttpMethod.Post, DeviceInfo.Current.LastUrl)).EnsureSuccessStatusCode();

        Assert.Equal(before + 620, Diamonds());

        int Diamonds() => Ask("IndexAction.run").res.GetInt("user_info.score.D");
    }

    private static JsonTree Order()
    {
        var order = ConfigManager.GetConfig("payment_pc_h5", Pack)!.Clone();
        (order["recharge_id"], order["Android_id"]) = (Pack, "p1");
        return order;
    }

    private void BeginPurchase()
    {
        UserPlatformMgr.instance.currentPayAdapter = GooglePayPrimeAdapter.instance;
        Tell("billingSupportedEvent", "");
        Tell("queryInventorySucceededEvent", "{}");
        Player.GetPayController()!.RequestPay(Order());
        WaitFor(() => _phone.Calls.Contains("purchaseProduct"));
    }

    private void Tell(string method, string text)
    {
        DeviceInfo.Current.Deliver(SdkBridge.Node, method, text);
        Host.Run(0.05f);
    }
}
