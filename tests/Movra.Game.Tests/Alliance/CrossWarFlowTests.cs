/*
 * Checks the war between kingdoms 1 and 2 from the view of a player whose home is kingdom 1. The
 * tests change the server's state in transactions or click through the screens, then wait until
 * the pushed data has reached the client's store, controllers and map. NPC activity is switched
 * off, so what changes comes from the test itself.
 */
using System.Text.Json.Nodes;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Alliance;

public sealed class CrossWarFlowTests() : PlayerTest("{}", "late", "CROSS_WAR")
{
    protected override bool HasNpcActivity => false;

    [Fact]
    public void Nobody_can_move_to_another_kingdom_during_the_war()
    {
        var serverList = Player.Need<ServerListController>();
        serverList.GetServerListView(static _ => { });
        // The server list arrives asynchronously, and both the home and the target kingdom must be
        // marked as at war before the move is tried.
        WaitFor(() => serverList.CheckIsCrossWarTime(1) && serverList.CheckIsCrossWarTime(2));
        Player.GetWorldController().ReqImmigration(2, 10, 10, "TRANSFER_IMMIGRANT", null);
        WaitForMessage("crossbattle_tips3");
    }

    [Fact]
    public void An_open_map_shows_the_wars_button_as_soon_as_the_war_is_announced()
    {
        UIWorldMap.Show(null);
        var warButton = Screen(UIWorldMap.Screen).xSubObject("CROSS_TIME");
        // The war is already on when the test starts, so empty data first hides the button. Only
        // then does its return prove that the open map reacts to the push.
        PushWarData(static _ => []);
        WaitFor(() => !warButton.ActiveSelf);
        PushWarData(CrossWar.View);
        WaitFor(() => warButton.ActiveSelf);

        void PushWarData(Func<Movra.Server.Player, JsonObject> createData) => InTransaction(tx =>
            tx.GetPlayer(1).PushProperty("crossWarView", createData(tx.GetPlayer(1))));
    }

    [Fact]
    public void A_castle_that_returned_while_the_connection_was_down_appears_on_the_open_map()
    {
        EnterCity();
        var world = Player.GetWorldController();
        UIWorldMap.Show(null);
        Screen(UIWorldMap.Screen);
        InTransaction(static tx => CrossWar.Invade(tx.GetPlayer(1), 2));
        // The client must have arrived abroad before the connection is cut, or the return would
        // have nothing to undo.
        WaitFor(() => ShowsCastleIn(2));

        // The sockets are closed in a transaction of their own before the castle returns, so the
        // client can't hear of the return directly.
        InTransaction(static tx => tx.Services.Sockets.CloseAll());
        InTransaction(static tx => CrossWar.Withdraw(tx.GetPlayer(1)));
        // Restarts the server. This loses the message about the castle's return, which would be sent after a reconnect.
        StopServer();
        RestartServer();
        WaitFor(() => ShowsCastleIn(1));

        // The kingdom in the store alone is not enough: the map must be open, no longer loading,
        // and show a city at the castle's coordinates. A cell that isn't loaded gives null, which
        // counts as not shown.
        bool ShowsCastleIn(int kingdom) => Store.GetInt("lord.k") == kingdom && !IsOpen("CloudLoadingUI")
            && IsOpen(UIWorldMap.Screen) && !Player.GetZubPropController().isCrossServer
            && world.GetMapGridData(kingdom, Store.GetInt("x"), Store.GetInt("y"))?.CellType() == MAP_TP.CITY;
    }

    [Fact]
    public void A_lord_abroad_can_join_alliances_of_his_own_kingdom_only()
    {
        InTransaction(static tx =>
        {
            var (lord, alliance) = (tx.GetPlayer(1), tx.GetPlayer(1).Alliance!);
            // Another member becomes leader before the lord is removed, so the alliance is not
            // left without one.
            alliance.SetRank(alliance.Members.First(static member => member.Id != 1).Id, AllianceRank.Leader);
            alliance.Remove(lord, byHimself: false);
            CrossWar.Invade(lord, 2);
        });
        // Both changes must have reached the client, because the join button is hidden or shown by
        // what the client knows.
        WaitFor(() => Player.GetCrossWarController().IsJoinCrossWar(true) && !Player.GetUnionController().isJoinUnion);
        foreach (var kingdom in (int[])[1, 2])
        {
            // The query takes some alliance of the kingdom. The lord now stands in kingdom 2, yet
            // only the one from his home, kingdom 1, may offer to let him join.
            var gid = InTransaction(tx => tx.Sql.Value<long>("SELECT id FROM alliances WHERE kingdom = @0", kingdom));
            UIOthersStrongestUnion.Show($"{gid}", false, true);
            Assert.Equal(kingdom == 1, Screen(UIOthersStrongestUnion.Screen).xSubObject("JoinBtn").ActiveSelf);
        }
    }

    [Fact]
    public void A_player_invades_another_kingdom_looks_at_the_ranking_and_returns()
    {
        EnterCity();
        var warController = Player.GetCrossWarController();
        // Row 1 leads to the other kingdom and row 0, used further down, back home.
        Click(FindSideButton(1));
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        WaitFor(() => warController.IsJoinCrossWar(false) && IsOpen(UIWorldMap.Screen) && !IsOpen("CloudLoadingUI"));
        // The current kingdom changes to 2, while the previous one and the home kingdom remain 1.
        Assert.Equal((2, 1), (Store.GetInt("lord.k"), warController.GetPreKid()));
        Assert.Equal(1, Player.GetWorldController().GetHomeKid());

        UIRank.Show(RankingFormat.CrossWar, "CrossWar_1");
        WaitFor(() => Screen("RankUI").xSubObject("place2").ActiveSelf);
        Click(Screen("RankUI"), "Close");

        Click(FindSideButton(0));
        Answer("crossbattle_tips2", "word_ok");
        WaitFor(() => !warController.IsJoinCrossWar(false) && Store.GetInt("lord.k") == 1);

        // Opens the war's windows anew for each call, since the trip to the other kingdom replaces
        // the screens in between.
        SceneObject FindSideButton(int row)
        {
            UIFunctionButton.OpenWindow("CROSS_TIME", null);
            Click(Screen("CrossWarTipsUI"), "btn");
            return Screen("CrossWarInfoUI").xWidget<XList>("list")[row].Object.Need("btn");
        }
    }
}
