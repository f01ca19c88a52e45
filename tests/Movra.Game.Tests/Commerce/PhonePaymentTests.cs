using System.Text.Json.Nodes;
using Movra.Engine.Device;
using Movra.Engine.Preferences;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Commerce;

/// <summary>
/// Tests purchases in a phone's app stores and on payment pages. The game server can't ask an app store whether a
/// receipt is valid, so the tests choose the server's reply.
/// </summary>
public class PhonePaymentTests : PhoneTest
{
    private const string GoogleReceipt =
        """{"productId":"p1","signature":"s3cret","originalJson":"{\"orderId\":\"7\"}"}""";
    private const string HuaweiData = """ "{\"productId\":\"p1\",\"purchaseToken\":\"s3cret\"}" """;

    private static readonly Dictionary<string, AppStore> s_appStores = new()
    {
        ["google-play"] = new("androidExcPurchase", "purchaseJson", "purchaseProduct",
            ReadyEvents: [("billingSupportedEvent", ""), ("queryInventorySucceededEvent", "{}")],
            PaidEvents: [("purchaseSucceededEvent", GoogleReceipt), ("consumePurchaseSucceededEvent", GoogleReceipt)],
            FailureEvents: [("purchaseFailedEvent", """{"response":-1005}"""),
                ("purchaseFailedEvent", """{"error":"card","response":6}""")]),
        ["hms"] = new("HuaWeiExcPurchase", "purchaseJson", "PurchaseIntentReq",
            ReadyEvents: [("HmsIapInitSuccessCallback", ""), ("HmsIapObtainProductInfoSuccessCallback", "{}")],
            PaidEvents:
            [
                ("HmsIapPaySuccessCallback", $$"""{"PurchaseData":{{HuaweiData}}}"""),
                ("HmsIapConsumeSuccessCallback", $$"""{"ConsumePurchaseData":{{HuaweiData}},"DataSignature":"x"}"""),
            ],
            FailureEvents: [("HmsIapPayFailCallback", "60000"), ("HmsIapPayFailCallback", "60005")]),
        ["amazon"] = new("AmazonExcPurchase", "amazonPurchaseJson", "Purchase",
            ReadyEvents: [("GetProductDataResponse", """{"status":"SUCCESSFUL"}""")],
            PaidEvents: [("PurchaseResponse",
                """{"status":"SUCCESSFUL","purchaseReceipt":{"receiptId":"s3cret","sku":"p1"}}""")],
            FailureEvents: [("PurchaseResponse", """{"status":"FAILED"}"""), ("PurchaseResponse", "not JSON")]),
    };

    public PhonePaymentTests() => EnterGame();

    public static TheoryData<string> AppStoreNames => [.. s_appStores.Keys];

    [Theory]
    [MemberData(nameof(AppStoreNames))]
    public void A_receipt_is_kept_until_the_server_has_processed_it(string name)
    {
        var appStore = OpenAppStore(name);
        // Repeats the same purchase four times, each time with a different reply from the server.
        foreach (var (resultCode, paidCount, isKept) in new[] { ("msg_code_804", 0, true), ("msg_cantPay", 0, true),
            ("ok", 1, false), ("order is finish", 1, false) })
        {
            PlaceOrder();
            Faults.AddHttpFault(
                "MobileAction." + appStore.VerifyAction, new Fault.ErrorCode(resultCode, new JsonObject()));
            DeliverEvents(appStore.PaidEvents);
            Assert.Equal((resultCode, paidCount, isKept), (resultCode, PaidCount, appStore.HasReceipt));
            Assert.True(!isKept || UIMgr.instance.IsUIActive("AutoHiddenMessageUI"), "no message about the refusal");
            if (name == "amazon")
                Assert.Equal(!isKept, CountCalls("NotifyFulfillment") > 0);
        }
        Assert.DoesNotContain(Logged, line => line.Text.Contains("s3cret"));
    }

    [Theory]
    [MemberData(nameof(AppStoreNames))]
    public void A_purchase_that_the_server_fails_to_verify_is_kept_without_an_error_message(string name)
    {
        var appStore = OpenAppStore(name);
        PlaceOrder();
        Faults.AddHttpFault("MobileAction." + appStore.VerifyAction, new Fault.HttpStatus(500), 3);
        DeliverEvents(appStore.PaidEvents);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Host.Run(0.1f);
        Assert.Equal((true, false), (appStore.HasReceipt, UIMgr.instance.IsUIActive("CommonTipUI")));
    }

    [Theory]
    [InlineData("google-play", 1)]
    [InlineData("google-play", 2)]
    [InlineData("hms", 1)]
    [InlineData("hms", 2)]
    [InlineData("amazon", 1)]
    public void An_interrupted_purchase_is_verified_after_the_next_login(string name, int eventCount)
    {
        var appStore = OpenAppStore(name);
        PlaceOrder();
        DeliverEvents(appStore.PaidEvents[..eventCount]);
        Assert.True(appStore.HasReceipt, "lost, because the store deletes consumed purchases");
        Faults.AddHttpFault("MobileAction." + appStore.VerifyAction, new Fault.ErrorCode("ok", new JsonObject()));

        EnterGame().GetZubPropController().InitLoginProperty(Request("IndexAction.run").res);

        WaitFor(() => !appStore.HasReceipt, 20);
    }

    [Theory]
    [MemberData(nameof(AppStoreNames))]
    public void A_cancelled_or_failed_purchase_doesnt_block_the_next(string name)
    {
        SelectPayPlatform(name);
        PlaceOrder();
        Assert.Equal(0, CountCalls(s_appStores[name].PurchaseMethod));

        var appStore = OpenAppStore(name);
        foreach (var (method, text) in appStore.FailureEvents)
        {
            PlaceOrder();
            DeliverEvent(method, text);
        }
        PlaceOrder();
        Assert.Equal((3, 0, false), (CountCalls(appStore.PurchaseMethod), PaidCount, appStore.HasReceipt));
    }

    [Fact]
    public void The_server_decides_whether_a_signed_payment_result_is_valid()
    {
        const string receiver = SdkBridge.ReceiverPath + "/OneStoreIapManager";
        SelectPayPlatform("onestore");
        DeliverEvent("PurchaseComplete", "nothing was ordered", receiver);
        var order = PlaceOrder();
        Assert.Equal(("request", PackId), (GetStatus(order), Phone.Arguments["PaymentRequest"][1]));

        DeliverEvent("PurchaseComplete", "cancelled", receiver);
        var url = order.GetString("get_req");
        Assert.Contains("&payment=" + WebPayment.Encode("cancelled"), url);
        DeliverEvent("PurchaseComplete", "cancelled", receiver);
        Assert.Equal(url, order.GetString("get_req"));
        WaitFor(() => GetStatus(order) == "pay_fail", 20);
        Assert.DoesNotContain(Logged, line => line.Text.Contains("&sign=" + url.Split("&sign=")[1][..8]));
    }

    [Theory]
    [InlineData("alipay")]
    [InlineData("alipay2")]
    [InlineData("paypal")]
    [InlineData("jinzhu")]
    [InlineData("wx_qrcode")]
    [InlineData("select")]
    public void A_payment_page_delivers_its_order_once(string platform)
    {
        var diamondsBefore = GetServerDiamonds();
        ResourceManager.serverConfig["more_pay_options"] = JsonTree.Parse("""{"support_pay":[{"mode":"paypal"}]}""");
        SelectPayPlatform(platform);
        Assert.Equal("ok", Request("ShopAction.buyDiamond", "type", PackId).error);
        PlaceOrder();
        if (platform == "wx_qrcode")
        {
            WaitFor(() => UIMgr.instance.GetUI("QrCodeUI")?.Need<XUI>().IsInitOver() == true, 20);
            Host.Run(0.5f);
            var button = UIMgr.instance.GetUI("QrCodeUI")!.Need("open");
            var (camera, viewportPoint) =
                (GlobalManager.uiCamera, GlobalManager.uiCamera.WorldToViewport(button.Transform.Position));
            var pixel = new System.Numerics.Vector2(viewportPoint.X * camera.PixelWidth,
                viewportPoint.Y * camera.PixelHeight);
            WaitFor(() => PointerEvents.Current.Pick(pixel, out _) == button, 20);
            PointerEvents.Current.Click(pixel);
        }
        WaitFor(() => DeviceInfo.Current.LastUrl.Length > 0, 20);
        Assert.Equal(diamondsBefore, GetServerDiamonds());

        using var browser = new HttpClient();
        for (var i = 0; i < 2; i++)
            browser.Send(new HttpRequestMessage(HttpMethod.Post, DeviceInfo.Current.LastUrl)).EnsureSuccessStatusCode();

        Assert.Equal(diamondsBefore + 620, GetServerDiamonds());
    }

    [Theory]
    [InlineData("alipay", "alipay_gateway", "")]
    [InlineData("paypal", "paypal_pay_page", "file:///bin/sh")]
    [InlineData("jinzhu", "jinzhu_pay_page", "")]
    [InlineData("select", "more_pay_options", "")]
    public void An_order_fails_without_a_valid_payment_page(string platform, string setting, string address)
    {
        ResourceManager.serverConfig[setting] = address;
        SelectPayPlatform(platform);
        Assert.Equal(("pay_fail", "", 0), (GetStatus(PlaceOrder()), DeviceInfo.Current.LastUrl, PaidCount));
    }

    private AppStore OpenAppStore(string name)
    {
        SelectPayPlatform(name);
        DeliverEvents(s_appStores[name].ReadyEvents);
        return s_appStores[name];
    }

    private void DeliverEvents((string Method, string Text)[] events) =>
        Array.ForEach(events, entry => DeliverEvent(entry.Method, entry.Text));

    /// <summary>
    /// Describes how to simulate an app store: the action that verifies its receipts, the key under which the client
    /// keeps a receipt, the method that starts a purchase, and the events that the store's plug-in sends.
    /// </summary>
    private sealed record AppStore(
        string VerifyAction, string ReceiptKey, string PurchaseMethod, (string, string)[] ReadyEvents,
        (string, string)[] PaidEvents,
        (string, string)[] FailureEvents)
    {
        public bool HasReceipt =>
            SecretStore.Current.GetString($"{Player.GetMainActorController().uidk}_{ReceiptKey}").Length > 0;
    }
}
