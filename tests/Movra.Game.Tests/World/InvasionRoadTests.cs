using Movra.Engine.Widgets;

namespace Movra.Game.Tests.World;

public sealed class InvasionRoadTests() : MapTapTest(during: "WORLD_BOSS")
{
    [Fact]
    public void The_invasion_leads_to_its_rankings_and_to_a_boss_who_can_be_hunted()
    {
        EnterGame();
        UIMain.Show(false);
        EventEntrance.Of("WORLD_BOSS").Open!();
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
    }
}
