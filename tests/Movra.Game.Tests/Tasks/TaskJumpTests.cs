using System.Numerics;
using Movra.Engine.Widgets;
using Movra.Server;
using static Shell.Pb3.Proto.Types;

namespace Movra.Game.Tests.Tasks;

public sealed class TaskJumpTests() : ServerTest(stage: "mid")
{
    // The number of each task type and its target: the screen that opens or, after a ">", the object that the arrow
    // points at.
    private const string GrowthTargets =
        "1 >fireBtnPoint, 5 CityMenuUI, 6 CityMenuUI, 7 AllHeroListUI, 10 AllHeroListUI, "
        + "11 AllHeroListUI, 12 LordInfoUI, 16 >other, 18 ForgeBuildingEntryUI, 35 CityMenuUI, 36 LordTechUI,"
        + " 37 StrongestUnionChangeNameUI, 38 >World, 39 SearchResPanelUI, 44 >other, 45 >other, 46 LoverUI, 50 >free, "
        + "51 SearchResPanelUI, 52 SearchResPanelUI, 54 SearchResPanelUI, 55 LoverDanceUI, 56 LoverChildUI";

    private const string DailyTargets =
        "1 LevelUI, 2 ChatUI, 4 >other, 6 >other, 23 ArenaNewUI, 25 StrongestUnionHelpFunctionUI, "
            + "26 StrongestUnionTechUI, 28 >free, 29 StoredValueNewUI, 57 SearchResPanelUI, 101 SearchResPanelUI, 105 SearchResPanelUI, "
            + "106 WorldMapUI, 110 LoverUI, 111 SearchLoverUI, 112 CastleBuildingIncreaseUI, 113 LevelUI, 114 AlchemyUI";

    private static UIMgr Screens => UIMgr.instance;

    [Fact]
    public void Each_type_of_task_opens_the_right_screen_or_points_at_the_right_object()
    {
        var tasks = EnterGame().GetTaskController();
        var growth = ConfigManager.Table("task_growth").GetKeys().Select(tasks.GetTaskObj)
            .Where(task => task.idNum > 100 || task.m_id == "GD_72").Reverse().DistinctBy(task => task.type)
            .OrderBy(task => task.type)
            .Select(task => $"{task.type} {JumpAndFindTarget(() => TaskManager.instance.JumpGrowTask(task))}");
        var daily = ConfigManager.Table("task_daily").SubTrees().Select(task => task.Row.GetInt("type")).Order()
            .Select(type => $"{type} {JumpAndFindTarget(() => TaskManager.instance.JumpDailyTask(type))}");
        var wrongTargets = string.Join(", ",
            growth.Except(GrowthTargets.Split(", ")).Concat(daily.Except(DailyTargets.Split(", "))));
        Assert.True(wrongTargets == "", wrongTargets);
        Assert.DoesNotContain(Logged, line => line.Kind >= Engine.LogSeverity.Error);
    }

    /// <summary>
    /// Taps whatever the arrow points at, until the arrow reaches the button that completes the task.
    /// </summary>
    [Fact]
    public void Following_the_arrow_leads_to_the_button_that_completes_the_task()
    {
        var player = EnterGame();
        Assert.Equal("G_ATTACK UpgradeBtn", FollowArrows("GD_801", "UpgradeBtn"));
        Assert.Equal("other 2 trap_workshop T1 TrainingBtn", FollowArrows("GD_103", "TrainingBtn"));
        Assert.Equal("2 TrainingBtn", FollowArrows("GD_105", "TrainingBtn"));
        Assert.Equal("2 FinishBtn", FollowArrows("GD_105", "FinishBtn", () => player.GetPropController().SetSubJsonTree(
            $"maincity.building_list.{player.GetZubCityController().GetBuildIduById("B7")}.train",
            JsonTree.Create("soldier_id", "S6", "num", 1, "time", 1))));

        string FollowArrows(string id, string lastTarget, Action? prepare = null)
        {
            JumpAndFindTarget(() =>
            {
                prepare?.Invoke();
                TaskManager.instance.JumpGrowTask(player.GetTaskController().GetTaskObj(id));
            });
            var targets = new List<string>();
            while (ArrowManager.GetNameArrowShow() is { } name && targets.Count < 9)
            {
                targets.Add(name);
                Assert.True(IsArrowInWindow(), name);
                if (name == lastTarget)
                    break;
                if (ArrowManager.arrowObj!.Need<ArrowGuidePre>().targetObj is { } button)
                    PointerEvents.Current.ClickOn(button);
                else
                    player.GetZubCityController().cityRoot!.Need("building/2").Need<SceneItem>().ShowMenuBtn();
                WaitUntilLoaded();
            }
            return string.Join(' ', targets);
        }
    }

    [Fact]
    public void The_arrow_points_at_the_field_that_was_found_while_the_search_stays_open()
    {
        var task = GatheringTask(EnterGame());
        Faults.AddSocketFault((short)No.ReqMapGridListNew, new Fault.SlowReply(TimeSpan.FromSeconds(1)));
        JumpAndFindTarget(() => TaskManager.instance.JumpGrowTask(task));
        Assert.Equal("btnSearch", ArrowManager.GetNameArrowShow());
        var map = Screens.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;
        var positionBefore = (map.centerX, map.centerY);
        PointerEvents.Current.ClickOn(ArrowManager.arrowObj!.Need<ArrowGuidePre>().targetObj!);
        WaitUntilLoaded();
        Assert.Equal(positionBefore, (map.centerX, map.centerY));
        Assert.Equal(ArrowManager.OTHER_NAME, ArrowManager.GetNameArrowShow());
        Assert.True(Screens.IsUIActive(UISearchResPanel.Screen));

        WaitFor(() => map.ItemAt(map.centerX, map.centerY) is XMapResource);
        Assert.False(map.Object.FindDeep("arrow_world")!.ActiveSelf);
        TapAtArrow();
        WaitFor(static () => ArrowManager.GetNameArrowShow() == "CollectBtn");
        Assert.False(Screens.IsUIActive(UISearchResPanel.Screen));
    }

    [Fact]
    public void The_map_stays_at_a_field_that_was_found_before_the_map_data_arrived()
    {
        var task = GatheringTask(EnterGame());
        Game.GotoState("City", true, new JsonTree());
        WaitUntilLoaded();
        Faults.AddSocketFault((short)No.ReqMapGridListNew, new Fault.SlowReply(TimeSpan.FromSeconds(3)));
        TaskManager.instance.JumpGrowTask(task);
        WaitFor(static () => ArrowManager.GetNameArrowShow() == "btnSearch");
        PointerEvents.Current.ClickOn(ArrowManager.arrowObj!.Need<ArrowGuidePre>().targetObj!);
        WaitFor(static () => ArrowManager.GetNameArrowShow() == ArrowManager.OTHER_NAME);
        var map = Screens.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;
        var foundPosition = (map.centerX, map.centerY);
        TapAtArrow();
        WaitUntilLoaded();
        WaitFor(() => map.ItemAt(foundPosition.centerX, foundPosition.centerY) is XMapResource);
        Assert.Equal(foundPosition, (map.centerX, map.centerY));
    }

    [Fact]
    public void A_gathering_task_searches_for_fields_although_the_player_has_ignored_the_arrow_of_a_hunting_task()
    {
        var player = EnterGame();
        player.GetPropController().SetInt("maincity.building_list.1.build_lv", 8);
        JumpAndFindTarget(() =>
        {
            TaskManager.instance.JumpGrowTask(player.GetTaskController().GetTaskObj("GD_303"));
            TaskManager.instance.JumpDailyTask((int)TASK_SUB_TYPE.RESOURCE_MINING);
        });
        Assert.True(Screens.IsUIActive(UISearchResPanel.Screen));
        Assert.Null(ArrowManager.GetNameArrowShow());
    }

    /// <summary>Covers the daily tasks that need an alliance: chat, help and donations.</summary>
    [Theory]
    [InlineData(2, ">task")]
    [InlineData(3, "StrongestUnionJoinUI")]
    public void Alliance_tasks_first_lead_to_joining_an_alliance(int castleLevel, string screen)
    {
        var properties = EnterGame().GetPropController();
        properties.SetSubJsonTree("group", new JsonTree());
        properties.SetInt("maincity.building_list.1.build_lv", castleLevel);
        foreach (var type in (int[])[2, 25, 26])
            Assert.Equal((type, screen), (type, JumpAndFindTarget(() => TaskManager.instance.JumpDailyTask(type))));
    }

    private static TaskObj GatheringTask(SceneObject player) =>
        ConfigManager.Table("task_growth").GetKeys().Select(player.GetTaskController().GetTaskObj)
            .First(static task => task.IsOfType(TASK_SUB_TYPE.Collection_Res));

    /// <summary>Taps the position that the arrow points at.</summary>
    private static void TapAtArrow()
    {
        var camera = GlobalManager.uiCamera;
        var viewportPoint = camera.WorldToViewport(ArrowManager.arrowObj!.Need("arrowPre").GetPosition());
        PointerEvents.Current.Click(
            new Vector2(viewportPoint.X * camera.PixelWidth, viewportPoint.Y * camera.PixelHeight));
    }

    private static bool IsArrowInWindow()
    {
        var arrowPosition =
            ArrowManager.arrowObj!.Need("arrowPre/edge").Transform.TransformPoint(new Vector3(0, 60, 0));
        var (desktopPoint, maxOffset) = (UIMgr.UIWorldPosToDesktopPos(arrowPosition), UIMgr.desktopFullSize / 2);
        return Math.Abs(desktopPoint.X) < maxOffset.X && Math.Abs(desktopPoint.Y) < maxOffset.Y;
    }

    private string JumpAndFindTarget(Action jump)
    {
        TaskManager.instance.waitTask = null;
        Screens.ResetAllUI();
        Game.GotoState("City", true, new JsonTree());
        WaitUntilLoaded();
        ArrowManager.RemoveArrow();
        jump();
        WaitUntilLoaded();
        if (Screens.alreadyShowPanel() || Screens.IsUIActive(UICityMenu.Screen))
            return Screens.GetCurrentUI()!.uiName;
        return !UIMain.inCity
            ? UIWorldMap.Screen
            : ArrowManager.GetNameArrowShow() is { } target ? ">" + target : "UIMainUI";
    }

    private void WaitUntilLoaded()
    {
        for (var round = 0; round < 4; round++)
        {
            WaitFor(() =>
                Game.currentState!.isStartOK && !GlobalManager.requestMgr.isBusy && Screens.openingUILoadingCount == 0
                && !GlobalManager.main_actor!.GetWorldController().m_waitForMapData);
            Host.Run(0.8f, 0.05f);
        }
    }
}
