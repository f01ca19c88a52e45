using Movra.Engine.Tests.Web;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Net;

public class RequestTests : ServerTest
{
    private const string QueryAction = "IndexAction.run";

    private static ZubBridge Bridge => GlobalManager.requestMgr;

    [Fact]
    public void A_purchase_whose_reply_got_lost_is_made_once()
    {
        Assert.NotNull(SignIn());
        Assert.NotEmpty(Bridge.access_token);
        var diamondsBefore = GetDiamonds();

        Faults.AddHttpFault("ShopAction.buy", new Fault.LostReply(), times: 2);
        Assert.Equal("ok", Request("ShopAction.buy", "item_id", "SPD3", "item_num", 2).error);
        Assert.Equal(diamondsBefore - 24, GetDiamonds());
        Request("ShopAction.buy", "item_id", "SPD3", "item_num", 2);
        Assert.Equal(diamondsBefore - 48, GetDiamonds());

        int GetDiamonds() => Request(QueryAction).res.GetInt("user_info.score.D");
    }

    public static TheoryData<Fault, string, int> Failures => new()
    {
        { new Fault.ErrorCode("no_enough_item"), "no_enough_item", 1 },
        { new Fault.Text("<html>"), "jsonError", 1 },
        { new Fault.HttpStatus(500), "Internal Server Error", 3 },
        { new Fault.TruncatedReply(), "", 3 },
        { new Fault.HugeReply(), "", 3 },
        { new Fault.Closed(), "", 3 },
        { new Fault.NoReply(), "Processing the request Timed Out!", 3 },
    };

    [Theory, MemberData(nameof(Failures))]
    public void Every_failure_ends_the_request_but_network_errors_only_after_three_attempts(Fault fault,
        string error, int attempts)
    {
        SignIn();
        WebService.Current.RequestTimeout = 0.3f;
        Faults.AddHttpFault(QueryAction, fault, attempts);
        var result = Request(QueryAction);
        Assert.Contains(error, result.error);
        Assert.NotEqual("ok", result.error);
        Assert.Equal(fault is Fault.ErrorCode ? error : "", result.res.GetString("msg"));
        Assert.Equal("ok", Request(QueryAction).error);

        Faults.AddHttpFault(QueryAction, fault, attempts - 1);
        Assert.Equal("ok", Request(QueryAction).error);
    }

    [Fact]
    public void A_step_routine_always_receives_the_error()
    {
        SignIn();
        Faults.AddHttpFault(QueryAction, new Fault.HttpStatus(500), 3);
        Assert.Equal("Internal Server Error", Run<ReqResult>(Bridge.RequestAsync(QueryAction, JsonTree.Empty))!.error);
        Faults.AddHttpFault(QueryAction, new Fault.ErrorCode("err_other"));
        Assert.Equal("err_other", Run<ReqResult>(Bridge.RequestAsync(QueryAction, JsonTree.Empty))!.error);
    }

    [Theory]
    [InlineData("SPD3")]
    [InlineData("nothing")]
    public void A_reply_for_the_previous_player_reaches_neither_his_handler_nor_the_next_player(string item)
    {
        const int FalseAmount = 7;
        var (data, isHandlerCalled) = (EnterGame().GetPropController().m_jsonTree.Clone(), false);
        // Marks the reply with a false amount, because a resync can give the next player the real one.
        Faults.Distort = (name, reply) =>
        {
            if (name == "ShopAction.buy" && reply["info"] is { } info)
                info["money"]!["D"] = FalseAmount;
        };
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", item, "item_num", 2),
            (_, _, _, _) => isHandlerCalled = true,
            isHandleError: true);

        var nextPlayer = Run<SceneObject>(ObjectBuilder.CreateMainPlayer(data))!;
        WaitFor(() => !Bridge.isBusy);

        Assert.False(isHandlerCalled);
        Assert.NotEqual(FalseAmount, nextPlayer.GetMainActorController().diamond);
    }

    public static TheoryData<Fault, string> NetworkFailures => new()
    {
        { new Fault.Closed(), "service_notice_1" },
        { new Fault.HttpStatus(500), "service_notice_2" },
    };

    [Theory, MemberData(nameof(NetworkFailures))]
    public void A_network_failure_shows_a_notice_and_loses_no_request(Fault fault, string notice)
    {
        SignIn();
        var received = new List<string>();
        Faults.AddHttpFault(QueryAction, fault, 4);
        Bridge.Request(QueryAction, new JsonTree(), (_, _, error, _) => received.Add("first " + error));
        Bridge.Request("CombienAction.run", new JsonTree(), (_, _, error, _) => received.Add("second " + error));
        WaitFor(() => UIMgr.instance.IsUIActive("CommonTipUI"));
        Host.Run(1);
        Assert.Empty(received);
        Assert.Equal(Localization.Get(notice), UIMgr.instance.GetUI("CommonTipUI")!.GetWidget<Label>("content").Text);

        // Another notice replaces the first.
        UICommonTip.ShowUI("word_FriendlyNotice", "err_code_3", null);
        CloseNotice();
        WaitFor(() => received.Count == 2);
        Assert.Equal(["first ok", "second ok"], received);
    }

    [Theory, MemberData(nameof(NetworkFailures))]
    public void An_error_handler_receives_a_text_for_the_player_after_a_network_failure(Fault fault, string notice)
    {
        SignIn();
        var received = "";
        Faults.AddHttpFault(QueryAction, fault, 3);
        Bridge.Request(
            QueryAction, new JsonTree(), (_, _, error, _) => received = error, showLoading: false, isHandleError: true);
        WaitFor(() => received != "");
        Assert.Equal(notice, received);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_notice_can_be_closed_while_other_requests_are_loading(bool blocksInput)
    {
        SignIn();
        var received = 0;
        Faults.AddHttpFault(QueryAction, new Fault.Closed(), 3);
        Faults.AddHttpFault("CombienAction.run", new Fault.SlowReply(TimeSpan.FromSeconds(0.3)));
        Bridge.Request(QueryAction, new JsonTree(), (_, _, _, _) => received++, msg_block: blocksInput);
        Bridge.Request("CombienAction.run", new JsonTree(), (_, _, _, _) => received++);
        Assert.False(UIMgr.instance.isInputEnabled);
        WaitFor(() => UIMgr.instance.IsUIActive("CommonTipUI") && received == (blocksInput ? 0 : 1));
        Host.Run(1);
        Assert.True(UIMgr.instance.isInputEnabled);

        CloseNotice();
        WaitFor(() => received == 2);
        Assert.True(UIMgr.instance.isInputEnabled);
    }

    [Fact]
    public void The_players_requests_do_not_wait_for_background_requests()
    {
        SignIn();
        var received = new List<string>();
        Faults.AddHttpFault(QueryAction, new Fault.SlowReply(TimeSpan.FromSeconds(1)));
        ZubBridge.WithBackgroundRequests(() =>
            Bridge.Request(QueryAction, new JsonTree(), (_, _, _, _) => received.Add("background")));
        Bridge.Request("CombienAction.run", new JsonTree(), (_, _, _, _) => received.Add("player"));
        WaitFor(() => received.Count == 2);
        Assert.Equal(["player", "background"], received);
    }

    [Fact]
    public void A_purchase_whose_reply_got_lost_is_made_once_despite_many_background_requests()
    {
        const int BackgroundRequestCount = 30;
        var properties = EnterGame().GetPropController();
        WaitFor(() => !Bridge.isBusy);
        var (diamonds, received) = (properties.GetInt("user_info.score.D"), 0);
        Faults.AddHttpFault(QueryAction, new Fault.SlowReply(TimeSpan.FromSeconds(1)), BackgroundRequestCount);
        Faults.AddHttpFault("ShopAction.buy", new Fault.LostReply(), times: 3);
        for (var i = 0; i < BackgroundRequestCount; i++)
            ZubBridge.WithBackgroundRequests(() =>
                Bridge.Request(QueryAction, new JsonTree(), (_, _, _, _) => received++));
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", "SPD3", "item_num", 2), null);
        WaitFor(() => received == BackgroundRequestCount);
        CloseNotice();
        WaitFor(() => !Bridge.isBusy);
        Assert.Equal(diamonds - 24, Request(QueryAction).res.GetInt("user_info.score.D"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_screen_that_opens_by_itself_replaces_only_the_notice_of_a_network_failure(bool hasOtherNotice)
    {
        EnterGame();
        WaitFor(() => !Bridge.isBusy);
        var received = 0;
        Faults.AddHttpFault(QueryAction, new Fault.Closed(), 3);
        Bridge.Request(QueryAction, new JsonTree(), (_, _, _, _) => received++);
        WaitFor(() => UIMgr.instance.IsUIActive("CommonTipUI"));
        if (hasOtherNotice)
            UICommonTip.ShowUI("word_FriendlyNotice", "err_code_3", null);
        Host.Run(0.1f);
        UIMgr.instance.ShowUI("PacketUI");
        WaitFor(() => received == 1);
        Assert.Equal(hasOtherNotice, UIMgr.instance.IsUIActive("CommonTipUI"));
    }

    [Fact]
    public void A_purchase_made_while_the_server_is_down_succeeds_once_it_is_back()
    {
        var items = EnterGame().GetZubItemController();
        var countBefore = items.GetItemCount("SPD3");
        WaitFor(() => !Bridge.isBusy);
        StopServer();
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", "SPD3", "item_num", 2), null);
        WaitFor(() => UIMgr.instance.IsUIActive("CommonTipUI"));
        RestartServer();
        CloseNotice();
        Assert.Equal(countBefore + 2, Request(QueryAction).res.GetInt("bagView.item_list.SPD3"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(true, false)]
    public void The_result_of_a_request_appears_even_if_the_client_has_given_up_waiting_for_its_reply(
        bool isStillOffline,
        bool sendsAnotherRequest = true)
    {
        var player = EnterGame();
        var (properties, items) = (player.GetPropController(), player.GetZubItemController());
        var (diamonds, speedUps) = (properties.GetInt("user_info.score.D"), items.GetItemCount("SPD3"));
        Faults.AddHttpFault("ShopAction.buy", new Fault.LostReply(), times: 3);
        if (isStillOffline)
            Faults.AddHttpFault(QueryAction, new Fault.Closed());
        var received = 0;
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", "SPD3", "item_num", 2), (_, _, _, _) => received++,
            showLoading: false, isHandleError: true);
        Host.Run(0.5f);
        WaitFor(() => !Bridge.isBusy);
        if (isStillOffline && sendsAnotherRequest)
            Request("FriendAction.friendList");
        WaitFor(() => properties.GetInt("user_info.score.D") == diamonds - 24);
        Assert.Equal((speedUps + 2, 1), (items.GetItemCount("SPD3"), received));
    }

    [Fact]
    public void A_resync_with_an_unreadable_reply_is_repeated_after_the_next_reply()
    {
        var properties = EnterGame().GetPropController();
        WaitFor(() => !Bridge.isBusy);
        var diamonds = properties.GetInt("user_info.score.D");
        Faults.AddHttpFault("ShopAction.buy", new Fault.LostReply(), 3);
        Faults.AddHttpFault(QueryAction, new Fault.Text("<html>"));
        Faults.AddHttpFault("FriendAction.friendList", new Fault.ErrorCode("no_enough_item"));
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", "SPD3", "item_num", 2), (_, _, _, _) => { },
            showLoading: false, isHandleError: true);
        WaitFor(() => !Bridge.isBusy);
        Assert.Equal(diamonds, properties.GetInt("user_info.score.D"));
        Request("FriendAction.friendList");
        WaitFor(() => properties.GetInt("user_info.score.D") == diamonds - 24);
    }

    [Fact]
    public void An_unreadable_reply_replaces_no_message_box_that_the_player_needs()
    {
        EnterGame();
        WaitFor(() => !Bridge.isBusy);
        var isCallbackCalled = false;
        Faults.AddHttpFault("AttackAction.attack1", new Fault.Text("<html>"));
        Faults.AddHttpFault(QueryAction, new Fault.Text("<html>"));
        Faults.AddHttpFault("FriendAction.friendList", new Fault.Text("<html>"));
        Bridge.Request("AttackAction.attack1", new JsonTree(),
            (_, _, error, _) =>
                UIMgr.instance.ShowOKMessageBox(error, () => isCallbackCalled = true), isHandleError: true);
        Bridge.Request("FriendAction.friendList", new JsonTree(), null);
        WaitFor(() => !Bridge.isBusy);

        var box = UIMgr.instance.GetUI("MessageBox")!;
        Assert.StartsWith(Localization.Get("Error_Json"), box.GetWidget<Label>("Message").Text);
        UIMgr.instance.CloseUI("MessageBox");
        Assert.True(isCallbackCalled);
    }

    private void CloseNotice()
    {
        WaitFor(() => UIMgr.instance.IsUIActive("CommonTipUI"));
        Host.Run(1);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("CommonTipUI")!.Need("Close"));
    }

    [Theory]
    [InlineData("City", "UserPlatformLogin")]
    [InlineData("Update", "Update")]
    public void An_expired_token_leads_to_the_login_unless_the_game_is_starting(string state, string expectedState)
    {
        Game.GotoState(state);
        Bridge.access_token = "old";
        var received = false;
        Bridge.Request(QueryAction, new JsonTree(), (_, _, _, _) => received = true);
        WaitFor(() =>
            Game.currentState!.name != state || Logged.Exists(line => line.Text.StartsWith("wrong behavoirour")));
        Assert.Equal(expectedState, Game.currentState!.name);
        Assert.False(received);
    }

    [Fact]
    public void Requests_are_sent_in_order_with_the_fields_that_the_server_needs()
    {
        using var server = new TestServer();
        var replies = new Queue<string?>(
            ["""{"msg":"success","info":{"a":1}}""", "broken", null, """{"msg":"ok"}""", """{"msg":"ok"}""",
                """{"msg":"ok"}"""]);
        server.Reply = _ => replies.Dequeue() is { } reply ? TestServer.Ok(reply) : null;
        ResourceManager.serverUrl = $"http://{server.Address}/";
        Bridge.access_token = "";
        Game.guideMgr.waitSendRecordId = "g7";
        var received = new List<string>();

        Bridge.Request("A.a", JsonTree.Create("n", 1), (_, req, error, info) =>
        {
            received.Add($"A.a {error} {info} {server.Requests.Count} {req.GetInt("n")}");
            Bridge.access_token = "secret-token";
        });
        Bridge.Request("B.b", new JsonTree(), (method, _, error, _) => received.Add(method + error));
        Bridge.Request("C.c", JsonTree.Empty, (_, _, error, info) => received.Add($"C.c {error} {info}"));
        Bridge.Request("D.d", new JsonTree(), (_, _, _, _) => throw new InvalidOperationException("broken handler"));
        Bridge.Request("E.e", JsonTree.Create("long", new string('x', 300)),
            (_, _, error, _) => received.Add("E.e " + error));
        WaitFor(() => received.Count == 3);

        Assert.Equal(["""A.a ok {"a":1} 1 1""", "C.c ok {}", "E.e ok"], received);
        string[] sentPaths = [.. server.Requests.Select(request => request.Split(' ')[1])];
        Assert.Equal(["A.a", "B.b", "C.c", "C.c", "D.d", "E.e"],
            sentPaths.Select(address => address.Replace("/proxy.php?method=", "")));
        Assert.Contains("n=1&device=2&act_unique_version=c-", server.Requests[0]);
        Assert.Contains("guide_id=g7", server.Requests[0]);
        Assert.DoesNotContain("access_token", server.Requests[0]);
        Assert.Contains("access_token=secret-token", server.Requests[1]);
        Assert.DoesNotContain("guide_id", server.Requests[1]);
        Assert.Contains("name=\"long\"", server.Requests[5]);
        Assert.DoesNotContain(Logged, line => line.Text.Contains("secret-token"));
    }
}
