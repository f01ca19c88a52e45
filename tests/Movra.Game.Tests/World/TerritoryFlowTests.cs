/*
 * Places alliance buildings through the client's screens and checks the land in the client's own
 * territory data. The first test takes a fort and then a flag through the whole course:
 * PlaceBuilding picks a cell, an army marches there, SpeedUpMarch shortens its way, BuyUntilBuilt
 * finishes the work, and the army comes home before the next round. The other tests cover
 * placements that fail, are cancelled or are refused.
 */
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>Tests extending the alliance's territory by tapping, with a real server.</summary>
public sealed class TerritoryFlowTests() : MapTapTest(stage: "late")
{
    private const string BuildingPanel = UIUnionBuildingOperation.Screen, SpeedUpScreen = "SpeedUnionBuildingUI";

    [Fact]
    public void A_leader_builds_a_fort_and_a_flag_and_the_land_grows()
    {
        EnterMap();
        // The second value is the entry's path on the building screen; with "/btn_build" added it
        // leads to the button, as in "7/list/1/btn_build".
        foreach (var (id, entryPath) in ((string, string)[])[("UB2", "7/list/1"), ("UB9", "8/list/0")])
        {
            var cellCount = CountOwnCells();
            var (x, y) = PlaceBuilding(id, entryPath);
            Tap(UIUnionBuildingBuild.Screen, "btn_build");
            Tap(UISelectArmyToMarch.Screen, "SelectSoldier");
            Tap(UISelectArmyToMarch.Screen, "BattleBtn");
            SpeedUpMarch();
            // The army's arrival alone must not add land; the cells count only once the building
            // is finished.
            Assert.Equal(cellCount, CountOwnCells());

            TapMarker(x, y, BuildingPanel);
            Tap(BuildingPanel, "btnBuildingSpeed");
            BuyUntilBuilt(x, y);
            Assert.True(World.CheckGirdIsUnion(1, x, y) && CountOwnCells() > cellCount);
            // The army must be on its way back before SpeedUpMarch looks for a march to shorten.
            // Bringing it home frees it for the next building.
            WaitFor(() => !Screens.IsUIActive(BuildingPanel) && World.marchQueueList.TrueForAll(IsReturning));
            SpeedUpMarch();
        }
    }

    [Fact]
    public void Placing_a_building_can_be_cancelled()
    {
        EnterMap();
        // Makes the request that starts the placement fail, to show that the map isn't left in the
        // view for placing.
        Faults.AddHttpFault("GroupAction.getWarehouseRes", new Fault.ErrorCode("msg_code_4"));
        UIUnionBuilding.Show();
        Tap(UIUnionBuilding.Screen, "8/list/0/btn_build");
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Host.Run(1);
        Assert.Equal(1,
            Screens.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller.Object.Parent!.Transform.LocalScale.X);

        UIUnionBuilding.Show();
        Tap(UIUnionBuilding.Screen, "8/list/0/btn_build");
        Tap("TerritoryBuildingUI", "Close");

        WaitFor(() => !WorldController.isUnionBuildingWantBuild());
        // The list of running jobs stays hidden, because there are none.
        Assert.False(Screens.GetUI("UIMainUI")!.Need("queue").ActiveSelf);

        // Leaving by way of the globe cancels the placement, too.
        UIUnionBuilding.Show();
        Tap(UIUnionBuilding.Screen, "8/list/0/btn_build");
        WaitFor(() => Screens.IsUIActive("TerritoryBuildingUI"));
        UIEarthWorld.Show();
        Tap("EarthWorldUI", "Close");
        // Reaching this button on the main screen shows that the placement no longer stands in the
        // way.
        Tap("UIMainUI", "UNION/Icon");
    }

    [Fact]
    public void Members_without_permission_cant_start_placing_a_flag()
    {
        EnterMap();
        // Lowers the rank in the client's data only, so the refusal has to come from the client's
        // own check.
        Store.SetInt("group.status", UnionRank.R3);
        var freeCell = World.FindNearestRes(EnumKingdom.TYPE_SPACE, ResType.ALL, null, 0, false)!;
        UIMapBlockInfo.Show(1, freeCell.GetInt("x"), freeCell.GetInt("y"));
        Tap("MapBlockInfoUI", "buildFlagBtn");

        WaitFor(() => Screens.IsUIActive("AutoHiddenMessageUI"));
        Assert.False(WorldController.isUnionBuildingWantBuild());
    }

    private static bool IsReturning(JsonTree march) => march.GetInt("marchTo") == (int)MarchTo.MARCH_TO_BACK;

    /// <summary>
    /// Counts in the client's copy of the territories and leaves out cells that aren't active.
    /// </summary>
    private static int CountOwnCells() =>
        World.territoryDic.Values.Count(cell => cell.isActivity && cell.gid == Store.GetString("group.gid"));

    private (int X, int Y) PlaceBuilding(string id, string entryPath)
    {
        Tap("UIMainUI", "UNION/Icon");
        Tap(UIStrongestUnion.Screen, "UnionBuildingBtn");
        Tap(UIUnionBuilding.Screen, entryPath + "/btn_build");
        WaitFor(() => Screens.IsUIActive("TerritoryBuildingUI"));
        var (properties, row) =
            (GlobalManager.main_actor!.GetZubPropController(), ConfigManager.Row("union_build", id));
        // Moves to the alliance-building search's starting point first, because CheckBuild needs
        // the map's data around it.
        UIWorldMap.ShowAndMove(properties.x, properties.y, false, 0, null, id, true);
        WaitFor(() => World.GetMapGridData(1, properties.x, properties.y) != null);
        // Tries the rings from 1 to 9 outwards, so a cell in a nearer ring wins; First throws if
        // none of them allows the building.
        var (x, y) = Enumerable.Range(1, 9).SelectMany(ring => MapCells.Ring(properties.x, properties.y, ring))
            .First(at => World.CheckBuild(at.X, at.Y, row) == BuildError.Normal);
        // Centres the view below the chosen cell, because the frame for the new building is above the middle of the
        // view.
        UIWorldMap.ShowAndMove(x, y + 4, false, 0, null, id, true);
        Request("GroupAction.getWarehouseRes");
        Host.Run(2);
        Tap("TerritoryBuildingUI", "btn_build");
        return (x, y);
    }

    /// <summary>Speeds up the player's only march until the army has arrived or is home.</summary>
    private void SpeedUpMarch()
    {
        WaitFor(() => World.marchQueueList.Count > 0);
        // Goes on while exactly one march is listed and more than two seconds remain; an army that
        // is home leaves the list and ends the loop.
        while (World.marchQueueList is [var march] && march.GetInt("eTime") - TimeMgr.instance.GetTimeStamp() > 2)
        {
            World.ReqMarchQuick(march.GetString("marchId"), "MARCH2", null, -1, null);
            // A speed-up replaces the march's entry in the list, so the old object's disappearance
            // shows that the new arrival time is here.
            WaitFor(() => !World.marchQueueList.Contains(march));
        }
        // Covers both outcomes: an army at its goal has the state for staying, and with the army
        // home the list is empty, which TrueForAll accepts.
        WaitFor(() => World.marchQueueList.TrueForAll(march => march.GetInt("marchTo") == (int)MarchTo.MARCH_TO_STAY));
    }

    /// <summary>
    /// Buys one speed-up per round until the map no longer shows the cell as under construction.
    /// </summary>
    private void BuyUntilBuilt(int x, int y)
    {
        while (true)
        {
            var diamonds = CountDiamonds();
            // Waits for the button or the end of the construction. The page may close before the map shows the finished
            // building.
            WaitFor(() => !IsBuilding()
                || Screens.GetUI(SpeedUpScreen).FindWidget<Button>("UBUILD1/BuyBtn") is { Enabled: true });
            if (!IsBuilding())
                return;
            Tap(SpeedUpScreen, "UBUILD1/BuyBtn");
            Tap("BuyItemMessageBox", "btn");
            // Each purchase costs 100 diamonds, so 5000 must become 4900 before the next round;
            // this keeps a purchase from being counted twice.
            WaitFor(() => CountDiamonds() == diamonds - 100);
            Host.Run(1);
        }

        bool IsBuilding() =>
            World.GetMapGridData(1, x, y)!.GetInt("info.groupbuildStatus") == (int)FlagState.FLAG_STATE_BUILDING;

        static long CountDiamonds() => GlobalManager.main_actor!.GetMainActorController().diamond;
    }
}
