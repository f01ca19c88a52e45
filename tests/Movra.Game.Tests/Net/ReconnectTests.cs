/*
 * Checks that client and server end up with the same data when sockets break, replies get lost or
 * messages overtake each other. The tests change data on the server in transactions, break the
 * connection from either side, and wait until the client has caught up. Where the whole state
 * matters, CompareClientAndServer then looks for differences, so it has to come after those waits.
 * PushChanges makes the server's changes in the tests that depend on the order of messages.
 */
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Game.Tests.City;
using Movra.Server;
using No = Shell.Pb3.Proto.Types.No;

namespace Movra.Game.Tests.Net;

/// <summary>
/// Tests that the client learns after a reconnect what changed on the server while the connection was down.
/// </summary>
public sealed class ReconnectTests() : SyncTest("""
    {"group":{"gid":"1","status":5},"heroView":{"had":{"H1":{"lv":1}}},
     "bagView":{"item_list":{"HEXP1":99}},"soldier_list":{"S1":{"soldier_id":"S1","sum":500,"curnum":500}},
     "maincity":{"building_list":{"1":{"build_lv":12}}}}
    """)
{
    private const string MailScreen = "EmailUI";

    public enum ConnectionLoss
    {
        ClosedByClient,
        ClosedByServer,
        ServerRestarted,
    }

    private static WorldController World => GlobalManager.main_actor!.GetWorldController();

    private ZubSocketController Socket => Player.Need<ZubSocketController>();

    [Theory]
    [InlineData(ConnectionLoss.ClosedByClient)]
    [InlineData(ConnectionLoss.ClosedByServer)]
    [InlineData(ConnectionLoss.ServerRestarted)]
    public void An_open_screen_shows_what_happened_while_the_connection_was_down(ConnectionLoss cause)
    {
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
        InTransaction(static tx =>
            tx.Marches.Send(tx.GetPlayer(1), MarchType.Camp, FindFreePosition(tx), new Army([("S1", 10)], ["H1"])));
        // The client must know of the march before the connection breaks, or its later absence
        // would prove nothing.
        WaitFor(() => World.marchQueueList.Count == 1);
        UIEmail.Show((int)MailKind.System);
        WaitFor(() => UIMgr.instance.IsUIActive(MailScreen) && !GlobalManager.requestMgr.isBusy);
        // The later waits compare with these values: one more mail and 77 more W.
        var (mailCount, wood) = (CountMails(), Store.GetInt("user_info.score.W"));

        InTransaction(tx =>
        {
            var (me, other) = (tx.GetPlayer(1), tx.GetPlayer(Lords.FirstNpcId));
            other.MoveTo(FindFreePosition(tx));
            Movra.Server.Mailbox.Notify(tx, 1, "letter_theme_welfare");
            Chat.Post(other, Chat.World, "Who goes there?", "");
            tx.Marches.Disband(tx.Marches.Of(1)[0]);
            me.ChangeGoods("W", 77);
            me.Alliance!.Remove(me);
            // Closes the sockets only after the commit, so that a client which reconnects at once
            // finds the changes already stored.
            if (cause == ConnectionLoss.ClosedByServer)
                tx.Sql.AfterCommit(tx.Services.Sockets.CloseAll);
        });
        // If the server closes the connection, the client has to notice and reconnect by itself.
        // In the two other cases the client breaks it, in one of them just before the server goes
        // down.
        if (cause != ConnectionLoss.ClosedByServer)
            Socket.ReConnectToServer();
        if (cause == ConnectionLoss.ServerRestarted)
        {
            StopServer();
            // Sets the test's clock again, because stopping the server has disposed it.
            DeviceClock.Source = Clock;
            RestartServer();
        }

        // Each wait stands for one change of the transaction: the mail, the chat message, the
        // disbanded march, the goods and the lost alliance. The mail must also appear in the
        // screen that has been open all along.
        WaitFor(() => CountMails() == mailCount + 1);
        WaitFor(() => Player.Need<ChatController>().GetNewestChatInfo().GetString("content") == "Who goes there?");
        WaitFor(() => World.marchQueueList.Count == 0);
        WaitFor(() => Store.GetInt("user_info.score.W") == wood + 77);
        WaitFor(() => !Player.GetUnionController().isJoinUnion);
        CompareClientAndServer("reconnected");

        static int CountMails() => UIMgr.instance.GetUI(MailScreen)!.GetWidget<XList>("mails").Count();
    }

    /// <summary>
    /// Loses the reply to a purchase and makes the socket dead without closing it. Then a push, other requests, a
    /// reconnect and the repeated purchase follow in every possible order.
    /// </summary>
    [Fact]
    public void The_client_keeps_the_newest_values_in_whatever_order_messages_arrive()
    {
        // Four steps give 4! = 24 orders. All run with the same player, so each starts from the
        // data that the previous one left.
        Dictionary<string, Action> steps =
            new() { ["push"] = PushChanges, ["requests"] = SendOtherRequests, ["reconnect"] = Reconnect,
            ["purchase"] = RepeatPurchase };
        foreach (var order in Permutations([.. steps.Keys]))
        {
            // The server carries out the purchase, but its reply is lost three times, until the
            // client gives up and shows CommonTipUI. The purchase stays unanswered until
            // RepeatPurchase closes that screen.
            Faults.AddHttpFault("ShopAction.buy", new Fault.LostReply(), times: 3);
            GlobalManager.requestMgr.Request("ShopAction.buy", JsonTree.Create("item_id", "SPD3", "item_num", 1), null,
                msg_block: false);
            WaitFor(static () => IsOpen("CommonTipUI"));
            // The socket still looks open, but what it receives no longer reaches the client. A
            // push sent before the reconnect is therefore missed at first.
            Socket.Connection!.ClearHandlers();
            order.ForEach(step => steps[step]());
            CompareClientAndServer(string.Join(", ", order));
        }

        void SendOtherRequests()
        {
            // Buys, dismisses soldiers and adds hero experience, so that these replies touch the
            // same values as PushChanges. If the repeated purchase is answered later, its older
            // values must not replace them.
            Assert.Equal("ok", Request("ShopAction.buy", "item_id", "SPD1", "item_num", 1).error);
            City.DeleteSoldier("S1", 3, 0, static _ => { });
            Player.GetHeroController().AddHeroExp("H1", JsonTree.Create("HEXP1", 1), null);
            WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        }

        void Reconnect()
        {
            Socket.ReConnectToServer();
            WaitFor(() => Socket.isConnected);
            // Gives messages that arrive right after the connection opens time to be handled.
            Host.Run(0.2f);
        }

        void RepeatPurchase()
        {
            PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("CommonTipUI")!.Need("Close"));
            WaitFor(static () => !IsOpen("CommonTipUI"));
            // The repeated request needs a moment to start; without this, isBusy could still be
            // false and the wait would end too early.
            Host.Run(0.1f);
            WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        }
    }

    [Fact]
    public void A_purchase_that_arrives_before_the_reconnect_ends_its_offer_even_after_a_resync()
    {
        var pack = Store.GetString("payment_first.ice_id");
        Socket.CloseSocketByUser();
        // Waits until the server has noticed the loss too, because it could otherwise still send
        // the purchase's messages to the old socket.
        WaitFor(() => InTransaction(static tx => !tx.Services.Sockets.IsConnected(1)));
        InTransaction(tx =>
        {
            var order = new JsonObject { ["c_order_id"] = "1_1", ["recharge_id"] = pack };
            Orders.Announce(tx.GetPlayer(1), tx.Tables, pack);
            Orders.Deliver(tx.GetPlayer(1), order, static _ => true);
        });
        // The client fetches its data before the socket is back. The messages about the purchase
        // then meet data that is already up to date, and must still set ice_fn to 1.
        GlobalManager.requestMgr.Resync();
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        Socket.ReConnectToServer();
        WaitFor(() => Store.GetInt("payment_first.ice_fn") == 1);
    }

    [Fact]
    public void A_reply_overtaken_by_a_push_is_corrected_by_a_resync()
    {
        // Connects two threads: the client's handler signals that the push has arrived, and the
        // server's reply is held back until then.
        using var received = new AutoResetEvent(false);
        Player.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_ITEM_DATA_SYNC, World, _ => received.Set());
        // Pushes changes before the reply to the purchase, and again before the first resync.
        var pushesLeft = 2;
        Faults.Distort = (name, _) =>
        {
            // The name is tested first, so other requests don't use up the count. With two pushes,
            // the purchase takes it from 2 to 1 and the resync from 1 to 0; later replies pass
            // without a push.
            if (name is not ("ShopAction.buy" or "IndexAction.run") || pushesLeft-- <= 0)
                return;
            PushChanges();
            // Holding the reply until the client has handled the push guarantees that the push
            // overtakes it. The limit of five seconds keeps a lost push from blocking the server
            // forever.
            received.WaitOne(TimeSpan.FromSeconds(5));
        };
        Request("ShopAction.buy", "item_id", "SPD1", "item_num", 1);
        // The count reaches 0 only when a resync has been requested, so this also proves that the
        // client noticed the overtaken reply.
        WaitFor(() => pushesLeft <= 0);
        CompareClientAndServer("overtaken");
    }

    [Fact]
    public void Each_push_arrives_once_however_often_the_connection_breaks()
    {
        const int MessageCount = 300;
        var received = new List<int>();
        // Closes every other connection as soon as it opens, before anything is sent.
        var isClosedAtOnce = false;
        Socket.SetConnectionListener(World, _ =>
        {
            if (isClosedAtOnce = !isClosedAtOnce)
                Socket.ReConnectToServer();
        });
        // Stores the numbers as they arrive, so a lost, doubled or swapped message makes the list
        // differ from 0 to 299.
        Player.Need<ZubMsgDispatch>().RegisterHandler(2000, World, e => received.Add(e.ps.GetInt("n")));
        for (var i = 0; i < MessageCount; i++)
        {
            // Even numbers go to the player and odd ones to the kingdom, so both ways of sending
            // must keep one common order.
            InTransaction(tx =>
            {
                if (i % 2 == 0)
                    tx.Pushes.ToPlayer(1, (No)2000, new JsonObject { ["n"] = i });
                else
                    tx.Pushes.ToKingdom(1, (No)2000, new JsonObject { ["n"] = i });
            });
            // Runs a frame only after every seventh message, so that several are under way when
            // the connection breaks.
            if (i % 7 == 0)
                Host.RunFrame(0.01f);
            if (i % 50 == 20)
                Socket.ReConnectToServer();
            // In each block of 50, the client reconnects at 20, has to catch up at 30, and the
            // server closes all sockets at 40. A count above 30 means that messages 0 to 30 have
            // arrived.
            if (i % 50 == 30)
                WaitFor(() => received.Count > i);
            if (i % 50 == 40)
                InTransaction(static tx => tx.Services.Sockets.CloseAll());
        }
        WaitFor(() => received.Count >= MessageCount && Socket.isConnected);
        Assert.Equal(Enumerable.Range(0, MessageCount), received);
    }

    [Fact]
    public void Chat_messages_arrive_once_and_in_order_however_often_the_connection_breaks()
    {
        const int MessageCount = 15;
        for (var i = 0; i < MessageCount; i++)
        {
            Socket.SendMsg(ZubMsgNo.REQ_CHAT, JsonTree.Create("tp", Chat.World, "content", $"{i}"));
            // Frames run after messages 1, 5, 9 and 13, the server closes the sockets after 1, 7
            // and 13, and the client reconnects after 4 and 10. So some breaks come right after
            // frames have run, others while messages are still waiting.
            if (i % 4 == 1)
                Host.Run(0.1f);
            if (i % 6 == 1)
                InTransaction(static tx => tx.Services.Sockets.CloseAll());
            if (i % 6 == 4)
                Socket.ReConnectToServer();
        }
        WaitFor(() => ReadChat().Count >= MessageCount);
        Assert.Equal(Enumerable.Range(0, MessageCount).Select(static i => $"{i}"), ReadChat());

        // Reads the server's table, because these messages travel from client to server; the ids
        // give the order in which they were stored.
        List<string> ReadChat() => InTransaction(static tx =>
            tx.Sql.Column<string>("SELECT body ->> 'content' FROM chat WHERE sender = 1 ORDER BY id"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Without_a_connection_the_player_is_told_that_chat_messages_and_marches_will_be_sent_later(
        bool isOpenButDead)
    {
        const string Message = "AutoHiddenMessageUI";
        if (isOpenButDead)
        {
            // The heartbeat gets no reply, and six seconds later the client must treat the
            // connection as dead, although the socket is still open.
            Faults.AddSocketFault(ZubMsgNo.REQ_GATE_HEARTBEAT, new Fault.NoReply());
            Player.Need<WorldLoginController>().SendHeartBeat();
            Clock.Advance(6);
        }
        else
        {
            StopServer();
            WaitFor(() => !Socket.isConnected);
        }
        foreach (var send in (Action[])[() => Player.Need<ChatController>().SendChat(Chat.World, "Hello?", null),
            () => World.ReqMarchOut(1, 9, 9, MARCH_TP.MARCH_TP_OCCUPY, null, null)])
        {
            // Closes the notice of the previous action, so that the wait below can only end with a
            // new one.
            UIMgr.instance.CloseUI(Message);
            send();
            WaitFor(() => IsOpen(Message));
            Assert.Contains(UIMgr.instance.GetUI(Message)!.GetComponentsInChildren<Label>(),
                static label => label.Text == Localization.Get("sent_later"));
        }
    }

    [Fact]
    public void A_lost_request_shows_a_notice_even_if_it_follows_the_reply_to_an_earlier_request()
    {
        var properties = Player.GetZubPropController();
        // Only the second request fails: ShowGarrison runs in the callback of the first one, while
        // that reply is still being handled. The three faults use up the client's attempts.
        Faults.AddHttpFault("HeroAction.heroMarchList", new Fault.Closed(), times: 3);
        World.ReqGetMapGridDetail(properties.k, properties.x, properties.y, World, MAP_TP.CITY,
            static cell => UISelectArmyToMarch.ShowGarrison(cell.ps, static _ => { }));
        WaitFor(static () => IsOpen("CommonTipUI"));
    }

    private void PushChanges() => InTransaction(static tx =>
    {
        var me = tx.GetPlayer(1);
        me.Gain(new JsonObject { ["D"] = 100, ["SPD3"] = 3, ["SPD1"] = 1 });
        me.ChangeSoldiers("S1", 50);
        me.MarkChanged("soldier_list");
        // The record is edited in place, so the hero is then pushed explicitly by its path.
        me.GetHero("H1").Record["exp"] = me.GetHero("H1").Record.Int("exp") + 1;
        me.PushValue("heroView.had.H1");
    });

    /// <summary>
    /// Puts each step first in turn, followed by every order of the rest: a, b gives a, b and b, a.
    /// The empty list has one order, the empty one, which ends the recursion. Steps are removed by
    /// value, so they must be distinct.
    /// </summary>
    private static IEnumerable<List<string>> Permutations(List<string> steps) => steps.Count == 0
        ? [[]]
        : steps.SelectMany(first =>
            Permutations([.. steps.Where(step => step != first)]).Select(rest => (List<string>)[first, .. rest]));

    private static Place FindFreePosition(Transaction tx) =>
        tx.Cells.RandomFreePlace(tx.GetPlayer(1).Place.Kingdom, tx.Random);
}
