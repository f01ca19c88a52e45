using System.Numerics;
using Movra.Engine;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>The city as a player finds it, on a real server.</summary>
public sealed class CitySceneTests() : ServerTest("""
    {"user_info":{"score":{"W":900000,"S":900000}},
     "maincity":{"building_list":{"1":{"build_lv":4},"2":{"build_lv":4},"61":{"start_time":1000}}}}
    """)
{
    private SceneObject Slots => Host.Scenes.Find("City/building")!;

    [Fact]
    public void Slots_show_what_the_player_has_and_follow_its_changes()
    {
        var city = Enter();
        Assert.NotNull(Slots.Find("1/buildingModel/B1"));
        Assert.Equal("4", LabelOf("1", "level"));
        Assert.Equal(Localization.Get("build_name_B1"), LabelOf("1", "name"));
        Assert.False(IsShown("1/UpgradeBuildingAnim"));
        var arrow = UIMgr.instance.GetUI("ZhuChengUI")!.Find("building/1/level_tip/level_up")!;
        Assert.True(arrow.ActiveSelf);

        city.UpgradeBuilding("B1", "1", 0, null);
        WaitFor(() => IsShown("1/UpgradeBuildingAnim"));
        Assert.True(UIMgr.instance.GetUI("ZhuChengUI")!.Find("building/1/build_progress")!.ActiveSelf);
        Assert.False(arrow.ActiveSelf);

        city.BuildingDiamondBuild("1", 1, null);
        WaitFor(() => LabelOf("1", "level") == "5" && !IsShown("1/UpgradeBuildingAnim"));
    }

    [Fact]
    public void Every_slot_of_the_tables_has_its_place_and_every_building_its_model()
    {
        Enter();
        Assert.DoesNotContain(ConfigManager.GetConfig("building_pos")!.Keys, slot => Slots.Find(slot)?.GetComponent<SceneItem>() is null);
        Assert.DoesNotContain(ConfigManager.GetConfig("building")!.Keys,
            type => ResourceManager.Load<Engine.Assets.Template>("models/building/" + type) == null);
    }

    [Fact]
    public void Drags_pull_the_ground_along_up_to_the_limits()
    {
        Enter();
        var camera = GlobalManager.mainCamera!.Object.GetComponent<CityCamera>()!;
        var events = PointerEvents.Current;
        var start = camera.Center;
        var grabbed = new Vector2(320, 300);
        var ground = GroundUnder(grabbed);
        events.Move(grabbed);
        events.Press();
        events.Move(grabbed + new Vector2(40, 30));
        events.Move(grabbed + new Vector2(60, 50));
        Assert.NotEqual(start, camera.Center);
        Assert.InRange(Vector3.Distance(ground, GroundUnder(grabbed + new Vector2(60, 50))), 0, 0.1f);

        events.Move(grabbed + new Vector2(90000, 0));
        events.Release();
        Host.Run(1, 1 / 60f);
        Assert.Equal(camera.Area.X, camera.Center.X);
    }

    [Fact]
    public void A_tap_on_a_building_opens_its_screen()
    {
        Enter();
        // The main screen has laid itself out over the city by then.
        Host.Run(2, 1 / 60f);
        var at = GlobalManager.mainCamera!.WorldToViewport(Slots.Find("1")!.Transform.Position + Vector3.UnitY);
        PointerEvents.Current.Click(new Vector2(at.X * Host.Application.ScreenWidth, at.Y * Host.Application.ScreenHeight));
        WaitFor(() => UIMgr.instance.IsUIActive("CastleBuildingInfoUI"));
    }

    [Fact]
    public void The_main_screen_stays_when_the_player_breaks_off_the_way_to_a_building()
    {
        Enter();
        var main = UIMgr.instance.FindUI("UIMainUI")!.GetComponentInChildren<Panel>()!;
        Host.Run(2, 1 / 60f);
        ZubCityController.ShowBuildUpgradePanel("61");
        GlobalManager.mainCamera!.Object.GetComponent<CityCamera>()!.OnDragStarted();
        Host.Run(1, 1 / 60f);
        Assert.Equal((false, 1), (UIMgr.instance.IsUIActive("ResourcesBuildingInfoUI"), main.Alpha));

        ZubCityController.ShowBuildUpgradePanel("61");
        WaitFor(() => UIMgr.instance.IsUIActive("ResourcesBuildingInfoUI"));
        Assert.Equal(0.1f, main.Alpha);
    }

    [Fact]
    public void What_buildings_have_produced_is_taken_with_a_tap()
    {
        var city = Enter();
        var sign = UIMgr.instance.GetUI("ZhuChengUI")!.Find("building/61/goods/collect")!;
        Assert.True(sign.ActiveInHierarchy);
        var food = city.SelfRes.GetInt64("R");
        PointerEvents.Current.ClickOn(sign);
        WaitFor(() => city.SelfRes.GetInt64("R") > food);
        Host.Run(6, 1 / 60f);
        Assert.False(sign.ActiveInHierarchy);
    }

    [Theory]
    [InlineData("GD_2", "ResourcesBuildingInfoUI", "B6", 1, 1)]
    [InlineData("GD_6", "BuildBuildingInfoUI", "B4", 0, 1)]
    [InlineData("GD_7", "BuildBuildingInfoUI", "B3", 1, 2)]
    public void A_task_leads_to_the_button_that_does_it_and_is_forgotten_then(string id, string screen, string type, int before, int after)
    {
        var city = Enter();
        Assert.Equal(before, city.GetBuildCount(type));
        TaskManager.instance.DoTask(new TaskObj(id, ConfigManager.GetConfig("task_growth", id)!) { fn = TaskObj.Running });
        WaitFor(() => ArrowManager.GetNameArrowShow() == "UpgradeBtn");
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(screen)!.FindDeep("UpgradeBtn")!);
        WaitFor(() => city.IsBuilding(type) && !UIMgr.instance.IsUIActive(screen));
        Assert.Equal(after, city.GetBuildCount(type));
        Assert.Null(TaskManager.instance.waitTask);
    }

    [Fact]
    public void A_reward_flies_where_the_widgets_camera_sees_it()
    {
        Enter();
        UITaskReward.ShowGetRewardsFlowToTopLeft(JsonTree.Create("SPD1", 3), null, null);
        Host.Run(0.1f);
        var flight = UIMgr.instance.GetUI(UITaskReward.Screen)!.FindDeep("flowRoot")!.Children.Single();
        Assert.All(flight.GetComponentsInChildren<Widget>(includeInactive: false), widget => Assert.Equal(Layers.UI, widget.Object.Layer));
    }

    private static Vector3 GroundUnder(Vector2 pixel)
    {
        var ray = GlobalManager.mainCamera!.ScreenPointToRay(pixel);
        return ray.Origin - ray.Direction * (ray.Origin.Y / ray.Direction.Y);
    }

    private ZubCityController Enter()
    {
        var player = EnterGame();
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true } && Slots.Find("1/buildingModel/B1") != null);
        return player.GetZubCityController()!;
    }

    private bool IsShown(string path) => Slots.Find(path)!.ActiveInHierarchy;

    private static string LabelOf(string slot, string name) =>
        UIMgr.instance.GetUI("ZhuChengUI")!.Find("building/" + slot)!.FindDeep(name)!.GetComponent<Label>()!.Text;
}
