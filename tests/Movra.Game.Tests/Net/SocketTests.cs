using System.Collections.Concurrent;
using System.Net.WebSockets;
using Movra.Engine.Tests.Web;
using Movra.Protocol;
using Movra.Server;
using ZubPb3;

namespace Movra.Game.Tests.Net;

public class SocketTests : ServerTest
{
    private readonly List<string> _received = [];

    [Fact]
    public void A_player_stays_in_the_game_when_the_server_restarts()
    {
        var player = EnterGame();
        var socket = player.Need<ZubSocketController>();
        socket.saveLog = true;
        RecordMessages(player, ZubMsgNo.ACK_CHAT, data => data.GetSubJsonTreeList("chatData")[0].GetString("content"));
        for (var i = 0; i < 42; i++)
        {
            Host.RunFrame(0.25f);
            Thread.Sleep(1);
        }
        WaitFor(() => socket.log.Exists(line => line.StartsWith("get:1002 ")));

        StopServer();
        WaitFor(() => !socket.isConnected);
        SendChat(player, "while it was away");
        RestartServer();
        WaitFor(() => _received.Count > 0);
        SendChat(player, "afterwards");
        WaitFor(() => _received.Count > 1);
        Assert.Equal(["while it was away", "afterwards"], _received);
        Assert.DoesNotContain(Logged, line => line.Text.Contains(ZubBridge.instance.socket_ticket));
    }

    public static TheoryData<Fault> MessageFaults =>
    [
        new Fault.WrongLength(), new Fault.TruncatedReply(), new Fault.HugeReply(), new Fault.UnknownNumber(),
        new Fault.Text("{broken"), new Fault.NoReply(), new Fault.ErrorCode("msg_code_2"), new Fault.Closed(),
    ];

    [Theory, MemberData(nameof(MessageFaults))]
    public void A_broken_message_does_not_affect_the_others(Fault fault)
    {
        var player = EnterGame();
        RecordMessages(player, ZubMsgNo.ACK_CHAT, data => data.GetSubJsonTreeList("chatData")[0].GetString("content"));
        SendChat(player, "before");
        WaitFor(() => _received.Count == 1);
        Faults.AddSocketFault(ZubMsgNo.REQ_CHAT, fault);
        SendChat(player, "broken");
        SendChat(player, "after");
        WaitFor(() => _received.Count == 2);
        Assert.Equal(["before", "after"], _received);
    }

    [Fact]
    public void Messages_that_arrive_after_the_player_signed_out_are_ignored()
    {
        var player = EnterGame();
        RecordMessages(player, ZubMsgNo.ACK_CHAT, _ => "too late");
        player.Need<ZubSocketController>().Connection!
            .Send(SocketFrame.Encode(ZubMsgNo.REQ_CHAT, """{ "tp": 1, "content": "on the way" }"""));
        EngineObject.Destroy(player);
        SpinWait.SpinUntil(ProcessMessages, TimeSpan.FromSeconds(0.5));
        Assert.Empty(_received);

        bool ProcessMessages()
        {
            Host.MainThread.Drain();
            return _received.Count > 0;
        }
    }

    [Fact]
    public void A_slow_reply_keeps_its_order_and_the_server_reads_JSON_and_protobuf()
    {
        var player = EnterGame();
        var socket = player.Need<ZubSocketController>();
        socket.saveLog = true;
        RecordMessages(player, ZubMsgNo.ACK_CHAT, data => data.GetSubJsonTreeList("chatData")[0].GetString("content"));
        Faults.AddSocketFault(ZubMsgNo.REQ_CHAT, new Fault.SlowReply(TimeSpan.FromSeconds(0.2)));
        SendChat(player, "slow");
        socket.SendMsg(Shell.Pb3.Proto.Types.No.ReqChat, new REQ_CHAT { Tp = 1, Content = "binary" },
            isPriority: false);
        WaitFor(() => _received.Count == 2);
        Assert.Equal(["slow", "binary"], _received);
        Assert.Contains(socket.log, line => line.StartsWith("send:ReqChat data:"));
    }

    [Fact]
    public void Messages_of_any_size_and_kind_arrive_in_order()
    {
        using var server = new TestServer();
        var (handlersReady, allReceived) = (new TaskCompletionSource(), new TaskCompletionSource());
        server.SocketHandler = async socket =>
        {
            await handlersReady.Task;
            var cells = new ACK_MAP_GRID_LIST_NEW();
            cells.MapCellData.Add(new MapCellData { X = 5 });
            byte[][] frames =
            [
                SocketFrame.Encode(2000, $$"""{"n":1,"long":"{{new string('x', 2_000_000)}}"}"""),
                SocketFrame.Encode(2000, """{"n":2}"""), SocketFrame.Encode(2000, ""),
                SocketFrame.Encode(SocketFrame.Protobuf, 1032, Google.Protobuf.MessageExtensions.ToByteArray(cells)),
                SocketFrame.Encode(3, 2000, """{"n":4}"""u8),
            ];
            foreach (var frame in frames)
                await socket.SendAsync(frame, WebSocketMessageType.Binary, true, default);
            // Keeps the connection open until the client has read everything, because closing it would discard the
            // rest.
            await allReceived.Task;
        };
        var player = CreatePlayer($"ws://{server.Address}/");
        RecordMessages(player, 2000, data => data.GetString("n"));
        RecordMessages(player, 1032, data => $"x {((ACK_MAP_GRID_LIST_NEW)data["info"]!).MapCellData[0].X}");
        handlersReady.SetResult();
        WaitFor(() => _received.Count == 5);
        allReceived.SetResult();
        Assert.Equal(["1", "2", "", "x 5", "4"], _received);
    }

    [Fact]
    public void Chat_messages_are_sent_even_after_a_refused_login()
    {
        using var server = new TestServer();
        var receivedNumbers = new ConcurrentQueue<short>();
        server.SocketHandler = async socket =>
        {
            var buffer = new byte[9999];
            while (await socket.ReceiveAsync(buffer, default) is { Count: > 0 } chunk)
            {
                SocketFrame.TryRead(buffer.AsMemory(0, chunk.Count), out var frame);
                receivedNumbers.Enqueue(frame.Number);
                if (frame.Number == ZubMsgNo.REQ_GATE_USER_LOGIN)
                    await socket.SendAsync(
                        SocketFrame.Encode(ZubMsgNo.ACK_GATE_USER_LOGIN_FAIL, "{}"), WebSocketMessageType.Binary,
                        true, default);
            }
        };
        SendChat(CreatePlayer($"ws://{server.Address}/"), "hello");
        WaitFor(() => receivedNumbers.Count == 2);
        Assert.Equal([ZubMsgNo.REQ_GATE_USER_LOGIN, ZubMsgNo.REQ_CHAT], receivedNumbers);
    }

    [Fact]
    public void The_login_fails_after_six_attempts_spread_over_all_URLs()
    {
        string[] urls = ["ws://127.0.0.1:1/a", "ws://127.0.0.1:1/b", "ws://127.0.0.1:1/c"];
        PlayerPrefsManager.SetString("faster_tcp_url", urls[1]);
        Game.eventService.SetEventListener("Login_Process_Break", null,
            e => _received.Add(e.ps.GetString("Method") + e.ps.GetString("error").Length));
        CreatePlayer(urls);
        WaitFor(() => _received.Count > 0);
        Host.Run(1);
        const string logPrefix = "-----Opening Web Socket...";
        Assert.Equal(
            [urls[1], urls[2], urls[0], urls[1], urls[2], urls[0]],
            Logged.Where(line => line.Text.StartsWith(logPrefix)).Select(line => line.Text[logPrefix.Length..]));
        Assert.StartsWith("socket_connect", Assert.Single(_received));
        Assert.NotEqual("socket_connect0", _received[0]);
    }

    [Fact]
    public void The_last_three_pings_are_averaged_and_errors_reach_no_listener()
    {
        var player = new SceneObject("player");
        player.AddComponent<EventController>();
        var dispatch = player.AddComponent<ZubMsgDispatch>();
        foreach (var number in new short[] { 1002, 1003, 1091, 1060 })
            RecordMessages(player, number, _ => $"{number}");
        dispatch.RegisterHandlerOnce(1060, dispatch, _ => _received.Add("once"));
        var averages = new List<int>();
        foreach (var delay in new[] { 1000, 2000, 3000, 4000 })
        {
            dispatch.Dispatch(1002, JsonTree.Create("ct", $"{TimeMgr.instance.GetTimeStampMilli() - delay}"));
            averages.Add((Game.averageTcpPing + 50) / 500 * 500);
        }
        dispatch.Dispatch(1002, JsonTree.Create("ct", "soon"));
        Assert.Equal([1000, 1500, 2000, 3000], averages);
        foreach (var number in new short[] { 1003, 1091, 1060, 1060 })
            dispatch.Dispatch(number, new JsonTree());
        Assert.Equal(["once", "1060", "1060"], _received);
    }

    [Fact]
    public void A_ping_is_measured_correctly_even_if_the_clock_is_set_meanwhile()
    {
        var player = EnterGame();
        Game.lastTcpPing = -1;
        player.Need<WorldLoginController>().SendHeartBeat();
        TimeMgr.instance.SyncServerTime(DeviceClock.Now.AddHours(-1));
        WaitFor(() => Game.lastTcpPing != -1);
        Assert.InRange(Game.lastTcpPing, 0, 60_000);
    }

    [Fact]
    public void Frames_use_protobuf_only_for_messages_that_support_it()
    {
        const string body = """{"k":1,"x":2,"y":3,"f":0}""";
        Assert.Equal("0000001101000000010001000000027B7D",
            Convert.ToHexString(ZubSocketController.EncodeFrame(1, "{}", SocketFrame.Json)!));
        Assert.True(
            SocketFrame.TryRead(ZubSocketController.EncodeFrame(1029, body, SocketFrame.Protobuf), out var frame));
        Assert.Equal(new REQ_MAP_GRID_LIST_NEW { K = 1, X = 2, Y = 3 },
            REQ_MAP_GRID_LIST_NEW.Parser.ParseFrom(frame.Payload.Span));
        Assert.True(SocketFrame.TryRead(ZubSocketController.EncodeFrame(1010, "{}", SocketFrame.Protobuf), out frame));
        Assert.Equal((SocketFrame.Json, "{}"), (frame.Format, frame.Text));
        Assert.Null(ZubSocketController.EncodeFrame(9999, "{}", SocketFrame.Protobuf));
    }

    private static void SendChat(SceneObject player, string text) =>
        player.Need<ZubSocketController>().SendMsg(ZubMsgNo.REQ_CHAT, JsonTree.Create("tp", 1, "content", text));

    private void RecordMessages(SceneObject player, short number, Func<JsonTree, string> getText)
    {
        var dispatch = player.Need<ZubMsgDispatch>();
        // Records each chat message only once, because the server sends the latest ones again after a reconnect.
        var recordedIds = new HashSet<string>();
        dispatch.RegisterHandler(number, dispatch, e =>
        {
            if (e.ps.GetSubJsonTreeList("chatData") is not [var message, ..]
                || recordedIds.Add(message.GetString("msgId")))
                _received.Add(getText(e.ps));
        });
    }

    /// <summary>Creates a player whose socket uses the given URLs.</summary>
    private SceneObject CreatePlayer(params string[] urls)
    {
        ResourceManager.serverConfig.SetStringList("socket_server_url", [.. urls]);
        return Run<SceneObject>(ObjectBuilder.CreateMainPlayer(JsonTree.Create("lord.uidk", "7_1")))!;
    }
}
