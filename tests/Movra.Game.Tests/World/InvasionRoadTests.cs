/*
 * Follows the invasion from its entrance to the rankings and then to the boss on the map. In
 * between, the server's boss is cut down to one point of life, so that the open page has something
 * new to show.
 */
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.World;

public sealed class InvasionRoadTests() : MapTapTest(during: "WORLD_BOSS")
{
    [Fact]
    public void The_invasion_leads_to_its_rankings_and_to_a_boss_who_can_be_hunted()
    {
        EnterGame();
        UIMain.Show(false);
        EventEntrance.Of("WORLD_BOSS").Open!();
        Assert.Equal("100%", Life());
        InTurn(static turn =>
        {
            var view = Invasion.View(turn.PlayerOf(1));
            var boss = turn.Cells.At(new Place(1, (int)view["x"]!, (int)view["y"]!));
            boss.Data["life"] = 1;
            // Stores the changed cell, whose place comes from the same view that the player is
            // shown.
            turn.Cells.PutForToday(boss);
        });
        // Sets the clock 62 seconds ahead instead of waiting for the page's next update.
        TimeMgr.instance.SyncServerTime(XDateEx.UnixTimeStampToDateTime(TimeMgr.instance.GetTimeStamp() + 62));
        WaitFor(() => Life() == "0.1%");
        Tap("MonsterInvadeUI", "rankBtn");
        Tap("MonsterInvadeRankUI", "union");
        Shown("MonsterInvadeRankUI", "crest");
        Tap("MonsterInvadeRankUI", "Close");
        Tap("MonsterInvadeUI", "KillBtn");
        WaitFor(() => Screens.IsUIActive(UIWorldMap.Screen) && World.mapGridList.Count > 0
            && !Screens.IsUIActive("CloudLoadingUI"));
        var map = Screens.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;
        TapMarker(map.centerX, map.centerY, "WorldMonsterUI");
        Shown("WorldMonsterUI", "Hunting");
        Assert.Equal(Localization.Get("world_monster_13"), Shown("WorldMonsterUI", "title").Need<Label>().Text);

        // Reads the label afresh on every call, so that WaitFor sees it change.
        string Life() => Shown("MonsterInvadeUI", "TimeLeft").Need<Label>().Text;
    }
}
