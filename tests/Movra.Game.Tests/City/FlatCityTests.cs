/*
 * Tests the map's calculations with fixed numbers and then its behaviour on the screen. The second
 * test moves the view to a building, taps it and watches a group of soldiers appear and vanish.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>Tests the two-dimensional map of the city.</summary>
public sealed class FlatCityTests() : ServerTest(stage: "mid")
{
    [Fact]
    public void The_map_stays_within_its_limits_and_its_tiles_match_the_grid()
    {
        Assert.Equal(new XMainCityMap.View(new(-1216, -752), new(1216, 276), 2, 3),
            XMainCityMap.CalculateView(new Vector2(640, 1136), 1));
        // The map's origin falls into tile (2, 2), while tile (0, 0) lies at (-1280, 1024), so the
        // grid's indices don't start at the origin.
        Assert.Equal(((2, 2), new Vector2(-1280, 1024)),
            (XMainCityMap.LocalPosToGrid(Vector2.Zero), XMainCityMap.GridToLocalPos(0, 0)));
    }

    [Fact]
    public void A_building_is_brought_into_view_and_a_tap_opens_its_menu()
    {
        EnterGame();
        var hasArrived = false;
        var screen = UIMgr.instance.ShowUI(UIMainCity.Screen,
            JsonTree.Create("moveToBuildIdu", JsonTree.Create("buildIdu", "41",
                "cb", (StdCallbackFunc)(() => hasArrived = true))))!;
        // Waits for the movement to end, because the tap has to hit the building where it comes to
        // rest.
        WaitFor(() => hasArrived && !GlobalManager.requestMgr.isBusy);
        Host.Run(1);
        PointerEvents.Current.ClickOn(screen.Need("scenePanel/41/buildIcon"));
        WaitFor(() => UIMgr.instance.IsUIActive(UICityMenu.Screen));

        var panel = screen.Need("scenePanel");
        // Counts the children first, so that the checks show that 3 objects are added for the walk
        // and that they are gone after it.
        var normalChildCount = panel.ChildCount;
        SoldierkManager.CreateSoldierWalkAnim("41");
        Host.Run(1.5f, 1 / 30f);
        Assert.Equal(normalChildCount + 3, panel.ChildCount);
        Host.Run(3, 1 / 30f);
        Assert.Equal(normalChildCount, panel.ChildCount);
    }
}
