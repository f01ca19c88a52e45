/*
 * Tests the globe on which a player picks a kingdom. One test goes through the map, the number
 * search and a tap to kingdom 2 and back home, and the other feeds the screen a made-up list of
 * kingdoms and calls the globe's touch handlers directly. Both read the state from the shared
 * PreviewerEarthManager, and Host.Run gives its movements time to finish before the next step.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.World;

public sealed class GlobeTests : MapTapTest
{
    private static PreviewerEarthManager Globe => PreviewerEarthManager.Instance;

    private string KingdomRange => WaitForWidget(UIEarthWorld.Screen, "serverRange").Need<Label>().Text;

    [Fact]
    public void A_player_finds_another_kingdom_on_the_globe_looks_at_its_map_and_comes_home()
    {
        EnterMap();
        // Keeps the map's light settings, because the same object must be in use again after the
        // globe is closed.
        var light = Engine.Drawing.Lights.Current.Settings;
        OpenGlobe();
        Tap(UIEarthWorld.Screen, "SearchBtn");
        // Searches for 7 and then for 2. The map that opens must be that of kingdom 2, so the
        // second number has to replace the first instead of making 72.
        foreach (var digit in (string[])["7Btn", "2Btn"])
        {
            Tap("EarthSearchUI", "NumBtn");
            Tap("NumInputUI", digit);
            Tap("NumInputUI", "SureBtn");
            Tap("EarthSearchUI", "SearchBtn");
        }
        Host.Run(1.5f);
        TapMiddle();
        WaitForMap(2);
        Assert.False(Screens.GetUI(UIWorldMap.Screen)!.Need("FindMonster").ActiveSelf);

        OpenGlobe();
        Tap(UIEarthWorld.Screen, "Close");
        WaitForMap(1);
        Assert.True(Screens.GetUI(UIWorldMap.Screen)!.Need("FindMonster").ActiveSelf);
        Assert.Same(light, Engine.Drawing.Lights.Current.Settings);
    }

    [Fact]
    public void Each_war_zone_has_its_globes_reached_by_arrows_zooming_and_tapping()
    {
        EnterGame();
        // Kingdoms 1 to 151 form one zone and 152 to 161 the other. The list is reversed, so the
        // globe has to sort it itself.
        var kingdoms = Enumerable.Range(1, 161).Select(kid => JsonTree.Create(
            "kid", kid, "cross_zone", kid <= 151 ? 1 : 2, "new_map", 1, "earth_hide", kid == 5 ? 100 : 0))
                .Reverse().ToList();
        Screens.ShowUI(UIEarthWorld.Screen, JsonTree.Create(
            "earth_server", 74, "server", kingdoms, "user_server",
            new List<JsonTree> { JsonTree.Create("curKid", 5) }));
        WaitFor(() => Globe.m_curState == PreviewerEarthManager.State.MainView);
        // At 74 per globe, zone 1 fills three globes with 74, 74 and 2. That makes 150 of its 151
        // kingdoms, because kingdom 5 is hidden, and the 10 of zone 2 get a globe of their own.
        Assert.Equal([74, 74, 2, 10], Globe.Earths.Select(earth => earth.KingdomDatas.Count));
        // The player's kingdom 5 is hidden behind number 100, so the globe opens on the second
        // page. The first page ends at K75 instead of K74, since 5 is skipped.
        Assert.Equal((100, "K76-K149", true, false),
            (Globe.CurKid, KingdomRange, Globe.IsHotKingdom(160), Globe.IsHotKingdom(159)));
        // Fewer than all 74 kingdoms have a widget, at most 37 or half of them.
        Assert.InRange(Globe.Earths[1].KingdomDatas.Count(kingdom => kingdom.KingdomUI != null), 20, 37);

        Tap(UIEarthWorld.Screen, "rightBtn");
        Assert.Equal("K150-K151", KingdomRange);
        Globe.OnTouchScale(-17 * Vector3.UnitZ);
        Host.Run(0.1f);
        Globe.OnTouchScaleEnd();
        Host.Run(2);
        Assert.Equal((PreviewerEarthManager.State.MacroscopicView, -22.3f),
            (Globe.m_curState, Globe.Camera.Transform.LocalPosition.Z));

        // Drags far beyond the last globe.
        Globe.OnDragStart();
        // From the third globe, this must stop at the fourth and last one, K152 to K161.
        Globe.OnDrag(-5000, 0);
        Globe.OnDragEnd();
        Host.Run(2);
        TapMiddle();
        Host.Run(1);
        Assert.Equal(("K152-K161", PreviewerEarthManager.State.MainView), (KingdomRange, Globe.m_curState));
    }

    private void TapMiddle() =>
        PointerEvents.Current.Click(new Vector2(Host.Application.ScreenWidth, Host.Application.ScreenHeight) / 2);

    private void OpenGlobe()
    {
        Tap(UIWorldMap.Screen, "MAP/Icon");
        Tap(MiniWorld.Screen, "WORLD_ENTRANCE");
        WaitFor(() =>
            Screens.IsUIActive(UIEarthWorld.Screen) && Globe.m_curState == PreviewerEarthManager.State.MainView);
    }

    /// <summary>
    /// Looks for a loaded cell of the wanted kingdom, because cells of the previous one would also
    /// fill the list.
    /// </summary>
    private void WaitForMap(int kingdom) =>
        WaitFor(() => !Screens.IsUIActive(UIEarthWorld.Screen) && !Screens.IsUIActive("CloudLoadingUI")
            && Store.GetInt("k") == kingdom && World.mapGridList.Values.Any(cell => cell.GetInt("k") == kingdom));
}
