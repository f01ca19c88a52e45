/*
 * Conquers islands and follows how they join the city. A reported victory makes nextMergeIslandIdu
 * name the island that joins and nextSeparateIslandIdu the one that rises next, and both return to
 * 0 when they are done. The tests wait on these values, on isInAction and on the camera, and some
 * of them interfere on the way with map updates, tasks or a change of screen. EnterCity prepares
 * the scene, and Tap clicks on an object through the camera.
 */
using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>Tests the islands around the city, which the player conquers one by one.</summary>
public sealed class IslandTests() : ServerTest("""{"isFirstLogin": 0}""")
{
    /// <summary>
    /// Looked up on each use, because loading the city again replaces the controller.
    /// </summary>
    private static CTOMapController Map => CTOMapController.Current!;

    private static CTOMapDataController IslandData => CTOMapDataController.instance!;

    /// <summary>
    /// Two separate locks have to be open: the one on camera actions and the one on dragging.
    /// </summary>
    private static bool IsCameraFree =>
        GlobalManager.cameraController.CanExcuteNextAction
            && GlobalManager.mainCamera!.Object.Need<CityCamera>().canDrag;

    [Fact]
    public void A_conquered_island_joins_the_city_and_is_built_on_and_the_next_one_rises()
    {
        EnterCity();
        // This building slot lies on the first island, so it must stay hidden until the island has
        // joined.
        Assert.False(Map.Object.Need("building/66").ActiveSelf);
        Assert.True(GlobalManager.main_actor!.GetZubCityController().HasSlotOnUnconqueredIsland("B3"));
        UIFunctionButton.EnterLevel();
        Host.Run(1);
        Tap(FindIsland("1").Plots[0].Object);
        WaitFor(() => CityMapMgr.Instance is { State: CityMapMgr.STATE.Playing });
        // Reports level 1 as won without playing it.
        GlobalManager.main_actor!.GetCTOController().ReqLevelPass(1, true);
        WaitFor(() => UIMgr.instance.IsUIActive("CtoResultUI"));
        CTOState.Leave();

        // Updates the map while the island joins the city. This must neither disturb the animation nor show the next
        // island yet.
        WaitFor(() => CityMapMgr.Instance is null && CTOMapController.Current != null && FindIsland("1").isInAction);
        Map.UpdateMapView();
        Assert.False(FindIsland("2").Object.ActiveSelf);
        // Requests a popup and a camera movement. Both have to wait until the island has joined the city.
        UIMessageBox.ShowInQueue("later");
        var hasArrived = false;
        ZhuChengCityController.MoveToBuildIdu("1", () => hasArrived = true);
        // Checks its conditions on each poll, because a popup or an island that shows too early
        // for a moment would go unnoticed afterwards.
        WaitFor(() =>
        {
            Assert.False(UIMgr.instance.IsUIActive("MessageBox") && IslandData.nextSeparateIslandIdu > 0);
            // The next island must be invisible until it rises from the sea.
            Assert.True(IslandData.nextSeparateIslandIdu == 0 || FindIsland("2").isInAction
                || FindIsland("2").renderObj.GetComponentsInChildren<MeshRenderer>(false).Count == 0);
            return IslandData.nextSeparateIslandIdu == 0;
        });
        Assert.True(Map.IsPartOfCity("1") && IsCameraFree);
        Assert.Equal("2", IslandData.NextConquerableIsland);
        Assert.True(Map.Object.Need("other/btnFire/sp").ActiveSelf);
        var visibleEdgeCount = FindIsland("1").Plots.Sum(plot =>
            plot.Object.Need("renderObj/huangbian").Children.Count(edge => edge.ActiveSelf));
        Assert.InRange(visibleEdgeCount, 1, 7);

        var slot = Map.Object.Need("building/66");
        // The slot must have ended up on one of the island's plots, with less than 0.1 units
        // between them.
        Assert.Contains(FindIsland("1").Plots,
            plot => Vector3.Distance(plot.Transform.Position, slot.Transform.Position) < 0.1f);
        WaitFor(() => UIMgr.instance.IsUIActive("MessageBox"));
        // The popup comes before the camera movement, which stays pending until the popup is
        // closed.
        Assert.False(hasArrived);
        UIMgr.instance.ClosePanelUI();
        WaitFor(() => hasArrived);
        ZhuChengCityController.MoveToBuildIdu("66", null);
        Host.Run(1);
        Tap(slot);
        WaitFor(() => UIMgr.instance.IsUIActive("CityFunctionBuildingUI"));
        Assert.Equal("ok", Request("BuildingAction.add", "index", "66", "build_id", "B3").error);
        Assert.DoesNotContain(Logged, line => line.Kind == LogSeverity.Error);
    }

    [Fact]
    public void Only_a_new_victory_starts_a_merge_and_in_the_end_all_islands_belong_to_the_city()
    {
        var properties = EnterGame().GetPropController();
        // Each row holds the number of conquered islands and whether the last one is a new
        // victory, followed by the expected results. After a victory on island 1, island 1 merges
        // and 2 rises; the same count without a victory moves nothing. After island 24 none is
        // left, so nothing rises.
        Host.Run(0.1f);
        (int Passed, bool IsWon, string? WaitingIsland, int MergingIsland, int RisingIsland)[] expectedStates =
        [
            (0, false, "1", 0, 0), (1, true, "2", 1, 2), (1, false, "2", 0, 0), (4, true, "5", 4, 5),
            (24, true, null, 24, 0),
        ];
        foreach (var state in expectedStates)
        {
            // The count has to be set before the event, which makes the map's data be worked out
            // from it.
            properties.SetInt("highAttack.pass", state.Passed);
            Game.eventService.FireEvent("UpdateCTOMapData", JsonTree.Create("isPassLevel", state.IsWon));
            // Repeats the inputs in the tuple, so that a failure shows which row it belongs to.
            Assert.Equal(state,
                (state.Passed, state.IsWon, IslandData.NextConquerableIsland, IslandData.nextMergeIslandIdu,
                    IslandData.nextSeparateIslandIdu));
        }
    }

    [Fact]
    public void A_construction_task_right_after_a_victory_leads_to_the_new_islands_plot()
    {
        EnterCity();
        GlobalManager.main_actor!.GetCTOController().ReqLevelPass(1, true);
        WaitFor(() => IslandData.nextMergeIslandIdu == 1);
        TaskManager.instance.DoTask(
            new TaskObj("GD_7", ConfigManager.Row("task_growth", "GD_7")) { fn = TaskObj.Running });
        // Gives a refusal half a second to appear. The task has to wait for the new plot and must
        // not be turned down.
        Host.Run(0.5f);
        Assert.False(UIMgr.instance.IsUIActive("AutoHiddenMessageUI"));
        WaitFor(() => UIMgr.instance.IsUIActive("BuildBuildingInfoUI"));
        // When the page for the new building opens, the merge must already be over.
        Assert.Equal(0, IslandData.nextMergeIslandIdu);
    }

    [Fact]
    public void A_floating_island_joins_the_city_and_leaves_neither_fighters_nor_a_camera_lock()
    {
        EnterCity();
        var (island, winchSign) =
            (Map.GetMapIduObj("piaodao_small3")!, Map.Object.Need("jiaosuoji_pos_piaodao_small3"));
        var barrier = winchSign.NeedInChildren<BlockWallController>();
        // Makes sure that the barrier exists at first. Otherwise its absence at the end would
        // prove nothing.
        Assert.True(barrier.CheckHasWall());
        GlobalManager.cameraController.FollowSceneObject(winchSign, "zhucheng", null, false, true);
        Host.Run(1);
        Tap(winchSign);
        // The fighters appear under this node during the flight, so the check below for 0 children
        // means that they have been removed.
        WaitFor(() => island.Need("autoFireNode").ChildCount > 0);
        WaitFor(() => !Map.Object.Need("jiaosuoji_piaodao_small3").ActiveSelf);
        Host.Run(1);
        Assert.Equal(new Vector3(-22.5f, 0, -82.5f), island.Transform.LocalPosition);
        Assert.Equal(0, island.Need("autoFireNode").ChildCount + island.Need("aChildren").ChildCount);
        Assert.True(IsCameraFree && !barrier.CheckHasWall() && Map.Object.Need("jiaosuoji_piaodao_small4").ActiveSelf);
        Assert.DoesNotContain(Logged, line => line.Kind == LogSeverity.Error);
    }

    [Theory]
    [InlineData("scene", "flight")]
    [InlineData("scene", "merge")]
    [InlineData("scene", "drop")]
    [InlineData("world", "flight")]
    [InlineData("world", "merge")]
    [InlineData("campaign", "pause")]
    [InlineData("campaign", "flight")]
    [InlineData("campaign", "merge")]
    public void Leaving_during_a_merge_leaves_no_camera_lock_and_the_island_still_joins(string destination,
        string mergeStage)
    {
        EnterCity();
        GlobalManager.main_actor!.GetCTOController().ReqLevelPass(1, true);
        WaitFor(() => IslandData.nextMergeIslandIdu == 1);
        Map.UpdateMapView();
        // Recognizes the stage by its effects: the camera is locked in flight, the island is in
        // action during the merge, and the plot hangs above the ground while it drops. For "pause"
        // the test leaves at once.
        WaitFor(() => mergeStage switch
        {
            "flight" => !IsCameraFree,
            "merge" => FindIsland("1").isInAction,
            "drop" => Map.Object.Need("building/66/plot").Transform.LocalPosition.Y > 0,
            _ => true,
        });
        // Kept to tell the newly loaded map from the old one, which may still be current for a
        // while after the change of state.
        var oldMap = Map;
        if (destination == "scene")
        {
            Game.GotoState("City", true, new JsonTree());
            WaitFor(() => Game.currentState!.isStartOK && CTOMapController.Current != null && Map != oldMap);
        }
        else
        {
            UIMgr.instance.ShowUI(destination == "world" ? UIWorldMap.Screen : UILevel.Screen);
            WaitFor(() => destination == "world" ? UIMain.inWorld : GlobalManager.mainCamera!.Target != null);
            // The merge must not take the camera away from the other screen, neither in 3 seconds
            // nor when the hero's input state changes.
            var cameraState = GlobalManager.cameraController.current_state;
            Host.Run(3);
            InputMgr.instance.SetMainHeroState(InputMgr.enMainHeroState.AutoCutTree);
            Assert.Same(cameraState, GlobalManager.cameraController.current_state);
            UIMain.ReturnToCity();
        }
        // The island joins after the return at the latest, and a value of 0 shows that the next
        // one has risen too.
        WaitFor(() =>
            UIMain.inCity && UIMgr.instance.IsUIActive(UIZhuCheng.Screen) && IslandData.nextSeparateIslandIdu == 0);
        WaitFor(() => !UIMgr.instance.IsUIActive("CloudLoadingUI"));
        Assert.True(Map.IsPartOfCity("1") && IsCameraFree && Map.Object.Need("other/btnFire/sp").ActiveSelf);
        Assert.True(Map.Object.Need("building/66/plot").ActiveInHierarchy);
        Assert.DoesNotContain(Logged, line => line.Kind is LogSeverity.Error or LogSeverity.Exception);
    }

    [Fact]
    public void A_task_moves_the_camera_to_the_island_and_steering_brings_it_back_to_the_hero()
    {
        EnterCity();
        var camera = GlobalManager.mainCamera!.Object.Need<CityCamera>();
        InputMgr.instance.SetMainHeroState(InputMgr.enMainHeroState.ManualMove);
        TaskManager.instance.DoTask(
            new TaskObj("GD_401", ConfigManager.Row("task_growth", "GD_401")) { fn = TaskObj.Running });
        // The camera's centre is a point on the ground, so the island's X and Z are compared and
        // its height is left out.
        var islandPosition = FindIsland("1").fireBtnPoint.GetPosition();
        WaitFor(() => Vector2.Distance(camera.Center, new Vector2(islandPosition.X, islandPosition.Z)) < 0.1f);
        // Steers the hero by key, after which the camera must give up the island and follow the
        // hero again.
        InputState.Current.Press(Key.Down);
        WaitFor(() => camera.Followed == InputMgr.instance.mainHero);
    }

    private static XMapIdu FindIsland(string id) => Map.GetMapIduObj(id)!.Need<XMapIdu>();

    private void Tap(SceneObject target)
    {
        // Waits for pending replies, because the game ignores taps until they arrive.
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        // The viewport point is a fraction of the screen, so it is multiplied by the screen's
        // size: 0.5 on a width of 640 gives pixel 320.
        var viewportPoint = GlobalManager.mainCamera!.WorldToViewport(target.Transform.Position);
        PointerEvents.Current.Click(
            new Vector2(viewportPoint.X * Host.Application.ScreenWidth,
                viewportPoint.Y * Host.Application.ScreenHeight));
    }

    private void EnterCity()
    {
        EnterGame();
        Game.GotoState("City");
        // The main screen can be active while the loading screen still covers it, so both are
        // checked.
        WaitFor(() => UIMgr.instance.IsUIActive("UIMainUI") && !UIMgr.instance.IsUIActive("SceneLoadingUI"));
        Host.Run(2);
    }
}
