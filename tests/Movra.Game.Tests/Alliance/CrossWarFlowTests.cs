using System.Text.Json.Nodes;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Alliance;

public sealed class CrossWarFlowTests() : PlayerTest("{}", "late", "CROSS_WAR")
{
    protected override bool HasNpcActivity => false;

    [Fact]
    public void Nobody_moves_to_another_kingdom_meanwhile()
    {
        var servers = Player.Need<ServerListController>();
        servers.GetServerListView(static _ => { });
        WaitFor(() => servers.CheckIsCrossWarTime(1) && servers.CheckIsCrossWarTime(2));
        Player.GetWorldController().ReqImmigration(2, 10, 10, "TRANSFER_IMMIGRANT", null);
        WaitForMessage("crossbattle_tips3");
    }

    [Fact]
    public void An_open_map_gets_its_entrance_as_the_war_is_announced()
    {
        UIWorldMap.Show(null);
        var entrance = Screen(UIWorldMap.Screen).xSubObject("CROSS_TIME");
        Tell(static _ => []);
        WaitFor(() => !entrance.ActiveSelf);
        Tell(CrossWar.View);
        WaitFor(() => entrance.ActiveSelf);

        void Tell(Func<Movra.Server.Player, JsonObject> view) => InTransaction(tx =>
            tx.PlayerOf(1).PushProperty("crossWarView", view(tx.PlayerOf(1))));
    }

    [Fact]
    public void A_castle_that_came_home_while_the_line_was_down_stands_on_the_open_map()
    {
        EnterCity();
        var world = Player.GetWorldController();
        UIWorldMap.Show(null);
        Screen(UIWorldMap.Screen);
        InTransaction(static tx => CrossWar.Invade(tx.PlayerOf(1), 2));
        WaitFor(() => Sees(2));

        InTransaction(static tx => tx.Services.Sockets.CloseAll());
        InTransaction(static tx => CrossWar.Withdraw(tx.PlayerOf(1)));
        // What the old server would have told on the next line is lost with it.
        StopServer();
        RestartServer();
        WaitFor(() => Sees(1));

        bool Sees(int kingdom) => Store.GetInt("lord.k") == kingdom && !IsOpen("CloudLoadingUI")
            && IsOpen(UIWorldMap.Screen) && !Player.GetZubPropController().isCrossServer
            && world.GetMapGridData(kingdom, Store.GetInt("x"), Store.GetInt("y"))?.CellType() == MAP_TP.CITY;
    }

    [Fact]
    public void A_player_invades_looks_at_the_ranking_and_returns()
    {
        EnterCity();
        var war = Player.GetCrossWarController();
        Click(SideOf(1));
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        WaitFor(() => war.IsJoinCrossWar(false) && IsOpen(UIWorldMap.Screen) && !IsOpen("CloudLoadingUI"));
        Assert.Equal((2, 1), (Store.GetInt("lord.k"), war.GetPreKid()));
        Assert.Equal(1, Player.GetWorldController().GetHomeKid());

        UIRank.Show(RankList.CrossWar, "CrossWar_1");
        WaitFor(() => Screen("RankUI").xSubObject("place2").ActiveSelf);
        Click(Screen("RankUI"), "Close");

        Click(SideOf(0));
        Answer("crossbattle_tips2", "word_ok");
        WaitFor(() => !war.IsJoinCrossWar(false) && Store.GetInt("lord.k") == 1);

        SceneObject SideOf(int row)
        {
            UIFunctionButton.OpenWindow("CROSS_TIME", null);
            Click(Screen("CrossWarTipsUI"), "btn");
            return Screen("CrossWarInfoUI").xWidget<XList>("list")[row].Object.Need("btn");
        }
    }
}
