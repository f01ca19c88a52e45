/*
 * Plays the rebellion through the client's screens: it visits the rankings, starts the event,
 * follows the coordinates shown there to the portal's cell, and opens the army's details from the
 * march line rebel_1_1.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.World;

public sealed class RebelFlowTests() : MapTapTest(stage: "late", runningEvent: "REBEL")
{
    [Fact]
    public void A_leader_starts_the_rebellion_and_sees_its_portal_and_first_wave()
    {
        EnterGame();
        UIMain.Show(false);
        EventEntrance.ForKey(EventEntrance.Rebels).Open!();
        Tap("RebellionAttackUI", "RankingsBtn");
        Tap(UIRankingAward.Screen, "PersonalScoreRank");
        Tap(UIRankingAward.Screen, "HistoryRankBtn");
        Tap("HistoryRankUI", "Close");
        Tap(UIRankingAward.Screen, "Close");

        Tap("RebellionAttackUI", "StartBtn");
        PressOk();
        var (x, y) = (ReadCoordinate("X"), ReadCoordinate("Y"));
        Tap("RebellionAttackUI", "vectorBtn");
        // The line comes from the map's data, so it must exist before its march is read below, and
        // the cloud screen must be gone before the portal can be tapped.
        WaitFor(() => LineMgr.instance?.GetLine("rebel_1_1") != null && !Screens.IsUIActive("CloudLoadingUI"));
        TapMarker(x, y, "WorldDungeonUI");
        Assert.Equal("1", WaitForWidget("WorldDungeonUI", "IndexNum").Need<Label>().Text);
        Tap("WorldDungeonUI", "Close");
        UIArmyMarchDetail.Show(LineMgr.instance!.GetLine("rebel_1_1")!.marchInfo);
        Assert.EndsWith(Localization.Get("word_traitor"),
            WaitForWidget("ArmyMarchDetailUI", "PlayerName").Need<Label>().Text);

        // Takes the number after the colon, so a label such as "X:512" gives 512.
        int ReadCoordinate(string name) =>
            int.Parse(WaitForWidget("RebellionAttackUI", name).Need<Label>().Text.Split(':')[1]);
    }
}
