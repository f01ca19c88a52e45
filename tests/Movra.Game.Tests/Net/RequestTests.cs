using Movra.Engine.Tests.Web;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Net;

public class RequestTests : ServerTest
{
    private const string Method = "IndexAction.run";

    private static ZubBridge Bridge => GlobalManager.requestMgr;

    [Fact]
    public void A_player_signs_in_and_buys_something_once_although_the_answer_got_lost()
    {
        Assert.NotNull(SignIn());
        Assert.NotEmpty(Bridge.access_token);
        var before = Diamonds();

        Faults.Http("ShopAction.buy", new Fault.LostReply(), times: 2);
        Assert.Equal("ok", Request("ShopAction.buy", "item_id", "SPD3", "item_num", 2).error);
        Assert.Equal(before - 24, Diamonds());
        Request("ShopAction.buy", "item_id", "SPD3", "item_num", 2);
        Assert.Equal(before - 48, Diamonds());

        int Diamonds() => Request(Method).res.GetInt("user_info.score.D");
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
    public void Every_failure_ends_the_wait_and_those_of_the_line_only_after_three_sends(Fault fault,
        string error, int sends)
    {
        SignIn();
        WebService.Current.RequestTimeout = 0.3f;
        Faults.Http(Method, fault, sends);
        var result = Request(Method);
        Assert.Contains(error, result.error);
        Assert.NotEqual("ok", result.error);
        Assert.Equal(fault is Fault.ErrorCode ? error : "", result.res.GetString("msg"));
        Assert.Equal("ok", Request(Method).error);

        Faults.Http(Method, fault, sends - 1);
        Assert.Equal("ok", Request(Method).error);
    }

    [Fact]
    public void A_routine_that_did_not_ask_for_failures_still_goes_on()
    {
        SignIn();
        Faults.Http(Method, new Fault.HttpStatus(500), 3);
        Assert.Equal("Internal Server Error", Run<ReqResult>(Bridge.RequestAsync(Method, JsonTree.Empty))!.error);
        Faults.Http(Method, new Fault.ErrorCode("err_other"));
        Assert.Equal("err_other", Run<ReqResult>(Bridge.RequestAsync(Method, JsonTree.Empty))!.error);
    }

    [Theory]
    [InlineData("SPD3")]
    [InlineData("nothing")]
    public void An_answer_for_the_player_before_reaches_neither_his_handler_nor_the_next_player(string item)
    {
        var (data, isHeard) = (EnterGame().GetPropController().m_jsonTree.Clone(), false);
        var diamonds = data.GetInt("user_info.score.D");
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", item, "item_num", 2),
            (_, _, _, _) => isHeard = true,
            isHandleError: true);

        var next = Run<SceneObject>(ObjectBuilder.CreateMainPlayer(data))!;
        WaitFor(() => !Bridge.isBusy);

        Assert.Equal((false, diamonds), (isHeard, next.GetMainActorController().diamond));
    }

    public static TheoryData<Fault, string> LineFailures => new()
    {
        { new Fault.Closed(), "service_notice_1" },
        { new Fault.HttpStatus(500), "service_notice_2" },
    };

    [Theory, MemberData(nameof(LineFailures))]
    public void Without_a_line_the_player_is_told_and_nothing_is_lost(Fault fault, string notice)
    {
        SignIn();
        var heard = new List<string>();
        Faults.Http(Method, fault, 4);
        Bridge.Request(Method, new JsonTree(), (_, _, error, _) => heard.Add("first " + error));
        Bridge.Request("CombienAction.run", new JsonTree(), (_, _, error, _) => heard.Add("second " + error));
        WaitFor(() => UIMgr.instance.IsUIActive("CommonTipUI"));
        Host.Run(1);
        Assert.Empty(heard);
        Assert.Equal(Localization.Get(notice), UIMgr.instance.GetUI("CommonTipUI")!.GetWidget<Label>("content").Text);

        // Another notice takes the place of the first.
        UICommonTip.ShowUI("word_FriendlyNotice", "err_code_3", null);
        CloseNotice();
        WaitFor(() => heard.Count == 2);
        Assert.Equal(["first ok", "second ok"], heard);
    }

    [Theory, MemberData(nameof(LineFailures))]
    public void A_handler_of_errors_hears_of_a_lost_line_in_words_for_the_player(Fault fault, string notice)
    {
        SignIn();
        var heard = "";
        Faults.Http(Method, fault, 3);
        Bridge.Request(
            Method, new JsonTree(), (_, _, error, _) => heard = error, showLoading: false, isHandleError: true);
        WaitFor(() => heard != "");
        Assert.Equal(notice, heard);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_notice_can_be_closed_although_others_wait_behind_the_indicator(bool blocks)
    {
        SignIn();
        var heard = 0;
        Faults.Http(Method, new Fault.Closed(), 3);
        Faults.Http("CombienAction.run", new Fault.SlowReply(TimeSpan.FromSeconds(0.3)));
        Bridge.Request(Method, new JsonTree(), (_, _, _, _) => heard++, msg_block: blocks);
        Bridge.Request("CombienAction.run", new JsonTree(), (_, _, _, _) => heard++);
        Assert.False(UIMgr.instance.isInputEnabled);
        WaitFor(() => UIMgr.instance.IsUIActive("CommonTipUI") && heard == (blocks ? 0 : 1));
        Host.Run(1);
        Assert.True(UIMgr.instance.isInputEnabled);

        CloseNotice();
        WaitFor(() => heard == 2);
        Assert.True(UIMgr.instance.isInputEnabled);
    }

    [Fact]
    public void An_order_waits_for_nothing_that_the_player_has_not_ordered()
    {
        SignIn();
        var heard = new List<string>();
        Faults.Http(Method, new Fault.SlowReply(TimeSpan.FromSeconds(1)));
        ZubBridge.WithBackgroundRequests(() =>
            Bridge.Request(Method, new JsonTree(), (_, _, _, _) => heard.Add("news")));
        Bridge.Request("CombienAction.run", new JsonTree(), (_, _, _, _) => heard.Add("order"));
        WaitFor(() => heard.Count == 2);
        Assert.Equal(["order", "news"], heard);
    }

    [Fact]
    public void An_order_whose_answer_got_lost_is_paid_once_however_much_is_asked_beside_it()
    {
        const int Questions = 30;
        var store = EnterGame().GetPropController();
        WaitFor(() => !Bridge.isBusy);
        var (diamonds, heard) = (store.GetInt("user_info.score.D"), 0);
        Faults.Http(Method, new Fault.SlowReply(TimeSpan.FromSeconds(1)), Questions);
        Faults.Http("ShopAction.buy", new Fault.LostReply(), times: 3);
        for (var i = 0; i < Questions; i++)
            ZubBridge.WithBackgroundRequests(() => Bridge.Request(Method, new JsonTree(), (_, _, _, _) => heard++));
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", "SPD3", "item_num", 2), null);
        WaitFor(() => heard == Questions);
        CloseNotice();
        WaitFor(() => !Bridge.isBusy);
        Assert.Equal(diamonds - 24, Request(Method).res.GetInt("user_info.score.D"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_page_that_opens_by_itself_waits_behind_no_notice_and_closes_none_but_that_of_the_line(bool isOther)
    {
        EnterGame();
        WaitFor(() => !Bridge.isBusy);
        var heard = 0;
        Faults.Http(Method, new Fault.Closed(), 3);
        Bridge.Request(Method, new JsonTree(), (_, _, _, _) => heard++);
        WaitFor(() => UIMgr.instance.IsUIActive("CommonTipUI"));
        if (isOther)
            UICommonTip.ShowUI("word_FriendlyNotice", "err_code_3", null);
        Host.Run(0.1f);
        UIMgr.instance.ShowUI("PacketUI");
        WaitFor(() => heard == 1);
        Assert.Equal(isOther, UIMgr.instance.IsUIActive("CommonTipUI"));
    }

    [Fact]
    public void What_was_ordered_while_the_server_was_away_is_bought_once_when_it_is_back()
    {
        var items = EnterGame().GetZubItemController();
        var before = items.GetItemCount("SPD3");
        WaitFor(() => !Bridge.isBusy);
        StopServer();
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", "SPD3", "item_num", 2), null);
        WaitFor(() => UIMgr.instance.IsUIActive("CommonTipUI"));
        RestartServer();
        CloseNotice();
        Assert.Equal(before + 2, Request(Method).res.GetInt("bagView.item_list.SPD3"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(true, false)]
    public void What_was_done_shows_although_its_answer_was_given_up(bool isLineStillDown, bool asksForMore = true)
    {
        var player = EnterGame();
        var (store, items) = (player.GetPropController(), player.GetZubItemController());
        var (diamonds, speedUps) = (store.GetInt("user_info.score.D"), items.GetItemCount("SPD3"));
        Faults.Http("ShopAction.buy", new Fault.LostReply(), times: 3);
        if (isLineStillDown)
            Faults.Http(Method, new Fault.Closed());
        var heard = 0;
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", "SPD3", "item_num", 2), (_, _, _, _) => heard++,
            showLoading: false, isHandleError: true);
        Host.Run(0.5f);
        WaitFor(() => !Bridge.isBusy);
        if (isLineStillDown && asksForMore)
            Request("FriendAction.friendList");
        WaitFor(() => store.GetInt("user_info.score.D") == diamonds - 24);
        Assert.Equal((speedUps + 2, 1), (items.GetItemCount("SPD3"), heard));
    }

    [Fact]
    public void A_server_that_tells_the_present_state_unreadably_is_asked_for_it_with_the_next_answer()
    {
        var store = EnterGame().GetPropController();
        WaitFor(() => !Bridge.isBusy);
        var diamonds = store.GetInt("user_info.score.D");
        Faults.Http("ShopAction.buy", new Fault.LostReply(), 3);
        Faults.Http(Method, new Fault.Text("<html>"));
        Faults.Http("FriendAction.friendList", new Fault.ErrorCode("no_enough_item"));
        Bridge.Request("ShopAction.buy", JsonTree.Create("item_id", "SPD3", "item_num", 2), (_, _, _, _) => { },
            showLoading: false, isHandleError: true);
        WaitFor(() => !Bridge.isBusy);
        Assert.Equal(diamonds, store.GetInt("user_info.score.D"));
        Request("FriendAction.friendList");
        WaitFor(() => store.GetInt("user_info.score.D") == diamonds - 24);
    }

    [Fact]
    public void An_answer_that_cannot_be_read_takes_no_way_on_from_the_player()
    {
        EnterGame();
        WaitFor(() => !Bridge.isBusy);
        var isOver = false;
        Faults.Http("AttackAction.attack1", new Fault.Text("<html>"));
        Faults.Http(Method, new Fault.Text("<html>"));
        Faults.Http("FriendAction.friendList", new Fault.Text("<html>"));
        Bridge.Request("AttackAction.attack1", new JsonTree(),
            (_, _, error, _) => UIMgr.instance.ShowOKMessageBox(error, () => isOver = true), isHandleError: true);
        Bridge.Request("FriendAction.friendList", new JsonTree(), null);
        WaitFor(() => !Bridge.isBusy);

        var box = UIMgr.instance.GetUI("MessageBox")!;
        Assert.StartsWith(Localization.Get("Error_Json"), box.GetWidget<Label>("Message").Text);
        UIMgr.instance.CloseUI("MessageBox");
        Assert.True(isOver);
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
    public void A_forgotten_player_signs_in_again_unless_the_game_is_starting(string state, string after)
    {
        Game.GotoState(state);
        Bridge.access_token = "old";
        var heard = false;
        Bridge.Request(Method, new JsonTree(), (_, _, _, _) => heard = true);
        WaitFor(() =>
            Game.currentState!.name != state || Logged.Exists(line => line.Text.StartsWith("wrong behavoirour")));
        Assert.Equal(after, Game.currentState!.name);
        Assert.False(heard);
    }

    [Fact]
    public void Requests_go_out_in_turn_and_carry_what_the_server_needs()
    {
        using var server = new TestServer();
        var answers = new Queue<string?>(
            ["""{"msg":"success","info":{"a":1}}""", "broken", null, """{"msg":"ok"}""", """{"msg":"ok"}""",
                """{"msg":"ok"}"""]);
        server.Answer = _ => answers.Dequeue() is { } answer ? TestServer.Ok(answer) : null;
        ResourceManager.serverUrl = $"http://{server.Address}/";
        Bridge.access_token = "";
        Game.guideMgr.waitSendRecordId = "g7";
        var heard = new List<string>();

        Bridge.Request("A.a", JsonTree.Create("n", 1), (_, req, error, info) =>
        {
            heard.Add($"A.a {error} {info} {server.Requests.Count} {req.GetInt("n")}");
            Bridge.access_token = "secret-token";
        });
        Bridge.Request("B.b", new JsonTree(), (method, _, error, _) => heard.Add(method + error));
        Bridge.Request("C.c", JsonTree.Empty, (_, _, error, info) => heard.Add($"C.c {error} {info}"));
        Bridge.Request("D.d", new JsonTree(), (_, _, _, _) => throw new InvalidOperationException("broken handler"));
        Bridge.Request("E.e", JsonTree.Create("long", new string('x', 300)),
            (_, _, error, _) => heard.Add("E.e " + error));
        WaitFor(() => heard.Count == 3);

        Assert.Equal(["""A.a ok {"a":1} 1 1""", "C.c ok {}", "E.e ok"], heard);
        string[] sent = [.. server.Requests.Select(request => request.Split(' ')[1])];
        Assert.Equal(["A.a", "B.b", "C.c", "C.c", "D.d", "E.e"],
            sent.Select(address => address.Replace("/proxy.php?method=", "")));
        Assert.Contains("n=1&device=2&act_unique_version=c-", server.Requests[0]);
        Assert.Contains("guide_id=g7", server.Requests[0]);
        Assert.DoesNotContain("access_token", server.Requests[0]);
        Assert.Contains("access_token=secret-token", server.Requests[1]);
        Assert.DoesNotContain("guide_id", server.Requests[1]);
        Assert.Contains("name=\"long\"", server.Requests[5]);
        Assert.DoesNotContain(Logged, line => line.Text.Contains("secret-token"));
    }
}
