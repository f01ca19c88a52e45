/*
 * Plays a lord of kingdom 1 while the CROSS_WAR event is running. One test asks to migrate to
 * kingdom 2 and expects the message crossbattle_tips3; the other crosses over and comes back
 * through SideOf, which picks a side's row on the war's info screen.
 */
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Alliance;

public sealed class CrossWarRoadTests() : ItemScreenTest("{}", "late", "CROSS_WAR")
{
    protected override bool HasHabits => false;

    [Fact]
    public void Nobody_moves_to_another_kingdom_meanwhile()
    {
        var servers = Player.Need<ServerListController>();
        servers.GetServerListView(static _ => { });
        // The request must be judged during the war, so the client first has to report war time
        // for both kingdoms.
        WaitFor(() => servers.CheckIsCrossWarTime(1) && servers.CheckIsCrossWarTime(2));
        Player.GetWorldController().ReqImmigration(2, 10, 10, "TRANSFER_IMMIGRANT", null);
        WaitForMessage("crossbattle_tips3");
    }

    [Fact]
    public void A_player_invades_looks_at_the_ranking_and_returns()
    {
        var war = Player.GetCrossWarController();
        Click(SideOf(1));
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        WaitFor(() => war.IsJoinCrossWar(false) && IsOpen(UIWorldMap.Screen) && !IsOpen("CloudLoadingUI"));
        // Only the current kingdom changes to 2; the previous and the home kingdom stay 1.
        Assert.Equal((2, 1), (Store.GetInt("lord.k"), war.GetPreKid()));
        Assert.Equal(1, Player.GetWorldController().GetHomeKid());

        UIRank.Show(RankList.CrossWar, "CrossWar_1");
        WaitFor(() => Screen("RankUI").xSubObject("place2").ActiveSelf);
        Click(Screen("RankUI"), "Close");

        Click(SideOf(0));
        Answer("crossbattle_tips2", "word_ok");
        WaitFor(() => !war.IsJoinCrossWar(false) && Store.GetInt("lord.k") == 1);

        // Opens the windows anew at each call. Row 1 leads abroad and row 0 home.
        SceneObject SideOf(int row)
        {
            UIFunctionButton.OpenWindow("CROSS_TIME", null);
            Click(Screen("CrossWarTipsUI"), "btn");
            return Screen("CrossWarInfoUI").xWidget<XList>("list")[row].Object.Need("btn");
        }
    }
}
