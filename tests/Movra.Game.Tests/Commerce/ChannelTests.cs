using Movra.Engine.Device;

namespace Movra.Game.Tests.Commerce;

/// <summary>
/// Tests logins and payments through the SDKs of distribution channels, and requests to a social network.
/// </summary>
public class ChannelTests : PhoneTest
{
    private static readonly ChannelSdk s_pelmo = new("_login", "_pay",
        LoginFailure: ("onLoginFail", """{"error":"cancelled"}"""),
        LoginSuccess: ("onLoginSuccess", """{"uid":"ab-1","chanell_id":"c","token":"s3cret"}"""),
        PaymentFailure: ("onPayFail", """{"error":"cancelled"}"""), PaymentSuccess: ("onPaySuccess", "{}"));

    private static readonly ChannelSdk s_aggregator = new("login", "pay",
        LoginFailure: ("LoginResult", """{"result":"2"}"""),
        LoginSuccess: ("LoginResult",
            """{"result":"1","userinfo":{"id":"7","channelid":"c","channeluserid":"ab-1","token":"s3cret"}}"""),
        PaymentFailure: ("PayResult", """{"result":"1"}"""), PaymentSuccess: ("PayResult", """{"result":"0"}"""));

    [Fact]
    public void The_server_stores_the_wanted_pack_and_whether_to_ask_for_a_review_again()
    {
        EnterGame();
        JsonTree? offers = null;
        PayController.RefreshGiftPackgeByGd(reply => offers = reply);
        WaitForRequests();
        var (pack, isSaved) = (offers!.GetSubJsonTreeList("activity")[0].GetString("id"), false);
        PayController.SetWantToBuyPackageID(pack, _ => isSaved = true);
        WaitForRequests();
        Assert.True(isSaved);

        var reviews = Player.Need<ReviewController>();
        ResourceManager.serverConfig["use_review"] = true;
        foreach (var (answer, asksAgain) in ((string, bool)[])[("1", true), ("2", false)])
        {
            Player.GetPropController().SetBool("review.ask_review", true);
            Phone.Replies["prompt"] = answer;
            reviews.CheckAskForReview(0);
            WaitForRequests();
            Assert.Equal(asksAgain, Request("IndexAction.run").res.GetBool("review.ask_review"));
        }
    }

    [Theory]
    [InlineData(typeof(ShenqiSdkBridge), "^ab-1$")]
    [InlineData(typeof(AskdSdkBridge), "^ab-1$")]
    [InlineData(typeof(AybtSdkBridge), "^ab-1$")]
    [InlineData(typeof(AyouxibtSdkBridge), "^ab-1$")]
    [InlineData(typeof(QmhySdkBridge), "^ab-1$")]
    [InlineData(typeof(DamaiSdkBridge), "^ab-1$")]
    [InlineData(typeof(YuedqSdkBridge), "^ab-1$")]
    [InlineData(typeof(DorvoSdkBridge), "^ab-1$")]
    [InlineData(typeof(I4SdkBridge), "^ab-1$")]
    [InlineData(typeof(LeHaihaiSDKBridge), "^ab-1$")]
    [InlineData(typeof(X7sySDKBridge), "^.{32,}$")]
    [InlineData(typeof(TamselSdkBridge), "^ab%2d1$")]
    [InlineData(typeof(BtSdkBridge), "^ab-1$")]
    public void A_channel_signs_in_and_takes_payments_but_only_the_server_delivers_goods(Type type,
        string userIdPattern)
    {
        var bridge = (ChannelBridge)type.GetProperty("instance")!.GetValue(null)!;
        var (sdk, userIds) = (bridge is AggregatorBridge ? s_aggregator : s_pelmo, new List<string>());
        Game.eventService.SetEventListener("third_party_login_on_success", Game,
            e => userIds.Add(e.ps.GetString("userID")));
        Assert.Equal("state_error", Run<JsonTree>(bridge.StartLogin(new JsonTree()))!.GetString("error"));
        Run<object>(bridge.StartInitLogin(new JsonTree()));
        Run<JsonTree>(bridge.StartLogin(new JsonTree()));
        Assert.Equal(1, CountCalls(sdk.LoginMethod));
        DeliverReply(sdk.LoginFailure);
        DeliverReply(sdk.LoginSuccess);
        Assert.Matches(userIdPattern, Assert.Single(userIds));

        EnterGame();
        UserPlatformMgr.instance.currentPayAdapter = bridge;
        var diamondsBefore = GetServerDiamonds();
        DeliverReply(sdk.PaymentSuccess);
        var order = PlaceOrder();
        DeliverReply(sdk.PaymentFailure);
        Assert.Equal((1, 0, "request"), (CountCalls(sdk.PayMethod), PaidCount, GetStatus(order)));

        DeliverReply(sdk.PaymentSuccess);
        WaitFor(() => Player.GetPayController().GetOrder(order.GetString("c_order_id")) is null, 20);
        DeliverReply(sdk.PaymentSuccess);
        Assert.Equal(("pay_ok", diamondsBefore), (GetStatus(order), Player.GetMainActorController().diamond));
        Assert.DoesNotContain(Logged, line => line.Text.Contains("s3cret"));

        DeviceInfo.Current.Services = new DesktopServices();
        Assert.Equal(DesktopServices.NotAvailable, Run<JsonTree>(bridge.StartPay(order))!.GetString("error"));
    }

    [Fact]
    public void One_channel_can_sign_in_and_another_take_payments()
    {
        Run<object>(AskdSdkBridge.instance.StartInitLogin(new JsonTree()));
        DeliverReply(s_pelmo.LoginSuccess);
        EnterGame();
        SelectPayPlatform("damai");
        PlaceOrder();
        Assert.Equal(1, CountCalls(s_pelmo.PayMethod));
    }

    [Fact]
    public void Services_are_notified_of_the_return_to_the_game_and_of_errors()
    {
        ResourceManager.serverConfig["social_system"] = JsonTree.Parse("""{"provider":"pelmo"}""");
        (ResourceManager.serverConfig["facebookAppID"], Phone.Replies["IsInitialized"]) = ("1", "true");
        SocialFacebookPelmo.instance.StartInitSocial(new JsonTree());
        Host.Application.SetVisible(false);
        Host.Run(1);
        Host.Application.SetVisible(true);
        Assert.Equal(2, CountCalls("ActivateApp"));

        FirebaseMgr.Init();
        ErrorReport.SendExceptionToServer(new InvalidOperationException("lost"), null, activelyReport: true);
        Assert.Contains("lost", Phone.Arguments["LogException"][0]);
    }

    [Fact]
    public void Each_request_to_the_social_network_gets_its_own_reply()
    {
        EnterGame();
        Phone.Replies["IsLoggedIn"] = "true";
        var replies = new List<string>();
        SocialFacebookPelmo.GetFBUserProfile("1", user => replies.Add("first " + user.GetString("id")));
        SocialFacebookPelmo.GetFBUserProfile("2", _ => replies.Add("cancelled"));
        FacebookController.CheckIsInRequest();

        Phone.PendingCallbacks[2]("",
            """{"data":[{"id":"a","from":{"id":"1"},"to":{"id":"9"}},{"id":"b","from":{"id":"2"},"to":{"id":"9"}}]}""");
        Phone.PendingCallbacks[1]("cancelled", "");
        Phone.PendingCallbacks[0]("", """{"id":"1"}""");

        Assert.Equal(["first 1"], replies);
        WaitFor(() => CountCalls("DELETE a") + CountCalls("DELETE b") == 2, 20);
    }

    private void DeliverReply((string Method, string Text) reply) => DeliverEvent(reply.Method, reply.Text);

    private sealed record ChannelSdk(
        string LoginMethod, string PayMethod, (string, string) LoginFailure, (string, string) LoginSuccess,
        (string, string) PaymentFailure,
        (string, string) PaymentSuccess);
}
