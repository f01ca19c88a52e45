/*
 * Opens the invasion event from its entrance, weakens the boss on the server and follows the
 * buttons to the rankings and to the boss on the map. The boss's life is read from the page before
 * and after the change, which shows that an open page keeps up with the server.
 */
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.World;

public sealed class InvasionFlowTests() : MapTapTest(runningEvent: "WORLD_BOSS")
{
    [Fact]
    public void The_invasion_leads_to_its_rankings_and_to_a_boss_who_can_be_hunted()
    {
        EnterGame();
        UIMain.Show(false);
        EventEntrance.ForKey("WORLD_BOSS").Open!();
        Assert.Equal("100%", ReadBossLife());
        InTransaction(static tx =>
        {
            var invasionData = Invasion.View(tx.GetPlayer(1));
            var boss = tx.Cells.At(new Place(1, (int)invasionData["x"]!, (int)invasionData["y"]!));
            boss.Data["life"] = 1;
            tx.Cells.PutForToday(boss);
        });
        // The page stays open while the client's clock jumps 62 seconds ahead, after which it has
        // to show the lowered life.
        TimeMgr.instance.SyncServerTime(XDateEx.UnixTimeStampToDateTime(TimeMgr.instance.GetTimeStamp() + 62));
        WaitFor(() => ReadBossLife() == "0.1%");
        Tap("MonsterInvadeUI", "rankBtn");
        Tap("MonsterInvadeRankUI", "union");
        WaitForWidget("MonsterInvadeRankUI", "crest");
        Tap("MonsterInvadeRankUI", "Close");
        Tap("MonsterInvadeUI", "KillBtn");
        WaitFor(() => Screens.IsUIActive(UIWorldMap.Screen) && World.mapGridList.Count > 0
            && !Screens.IsUIActive("CloudLoadingUI"));
        var map = Screens.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;
        // The button has centred the map on the boss, so the marker to tap is at the centre.
        TapMarker(map.centerX, map.centerY, "WorldMonsterUI");
        WaitForWidget("WorldMonsterUI", "Hunting");
        Assert.Equal(Localization.Get("world_monster_13"), WaitForWidget("WorldMonsterUI", "title").Need<Label>().Text);

        string ReadBossLife() => WaitForWidget("MonsterInvadeUI", "TimeLeft").Need<Label>().Text;
    }
}
