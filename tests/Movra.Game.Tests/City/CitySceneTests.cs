using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>The city as a player finds it, on a real server.</summary>
public sealed class CitySceneTests() : ServerTest("""
    {"user_info":{"score":{"W":900000,"S":900000,"D":5000}},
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
        var arrow = UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/1/bottomInfo/seal/level_up");
        Assert.True(arrow.ActiveSelf);

        city.UpgradeBuilding("B1", "1", 0, null);
        WaitFor(() => IsShown("1/UpgradeBuildingAnim"));
        Assert.True(UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/1/build_progress").ActiveSelf);
        Assert.False(arrow.ActiveSelf);

        OpenMenu("1");
        city.BuildingDiamondBuild("1", 1, null);
        WaitFor(() => LabelOf("1", "level") == "5" && !IsShown("1/UpgradeBuildingAnim"));
        Choose("word_upgrade");
        WaitFor(() => UIMgr.instance.IsUIActive("CastleBuildingInfoUI"));
    }

    [Fact]
    public void An_essence_that_waits_is_marked_as_soon_as_the_castle_opens_the_alchemist()
    {
        var city = Enter();
        var player = GlobalManager.main_actor!;
        var marks = player.GetGuideController();
        city.UpdateAlchemyData(1, "ESSENCE1", 0);
        Assert.False(marks.IsNeedHandle("alchemy"));
        player.GetPropController().SetInt("maincity.building_list.1.build_lv", 6);
        Assert.True(marks.IsNeedHandle("alchemy"));
    }

    [Fact]
    public void The_house_of_love_has_a_lock_and_calls_nobody_until_its_companions_can_be_sought()
    {
        Enter();
        var signs = UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/7");
        Assert.True(signs.Need("block_lock").ActiveSelf);
        Assert.Null(signs.Find("top/tips/TipBg"));

        GlobalManager.main_actor!.GetPropController().SetInt("maincity.building_list.1.build_lv", 6);
        WaitFor(() => !signs.Need("block_lock").ActiveSelf && signs.Find("top/tips/TipBg") is { ActiveSelf: true });
    }

    [Fact]
    public void Every_slot_of_the_tables_has_its_place_and_every_building_its_model()
    {
        Enter();
        Assert.DoesNotContain(ConfigManager.Table("building_pos").Keys,
            slot => Slots.Find(slot)?.GetComponent<SceneItem>() is null);
        Assert.DoesNotContain(ConfigManager.Table("building").Keys,
            type => ResourceManager.Load<Engine.Assets.Template>("models/building/" + type) == null);
    }

    /// <summary>
    /// Hidden screens beyond the last twenty are freed, that of the signs at times in the frame in which it is shown
    /// again.
    /// </summary>
    [Fact]
    public void Signs_come_back_however_many_screens_were_opened_meanwhile()
    {
        string[] screens =
        [
            "PacketUI", "TreasureUI", "LordInfoUI", "VIPUI", "MessageBox", "CommonTipUI", "ChangeFlagUI",
            "ChangeLordNameUI", "SkinUI", "MountUI", "GenderChangeUI", "LordHeadUI", "WorldMapGoToUI",
            "ChangeHeadIconUI", "GiftCodeUI", "BlackListUI", "FriendMgrUI", "TaskUI", "RankUI",
            "JailListUI", "AlchemyUI", "ActivityUI",
        ];
        Enter();
        for (var count = 14; count <= screens.Length; count++)
        {
            foreach (var screen in screens.Take(count))
            {
                UIMgr.instance.ShowUI(screen);
                Host.Run(0.1f, 1 / 60f);
                UIMgr.instance.CloseUI(screen);
                Host.Run(0.4f, 1 / 60f);
            }
            UIMain.ReturnToCity();
            Host.Run(0.1f, 1 / 60f);
            WaitFor(() => !UIMgr.instance.IsUIActive("CloudLoadingUI"));
            Assert.True(
                UIMgr.instance.GetUI("ZhuChengUI")!.Find("building/1/bottomInfo") is { ActiveInHierarchy: true },
                $"after {count} screens");
        }
    }

    [Fact]
    public void Drags_pull_the_ground_along_up_to_the_limits()
    {
        Enter();
        var camera = GlobalManager.mainCamera!.Object.Need<CityCamera>();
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
    public void The_city_rests_while_the_player_drags_and_zooms_on_a_button_over_the_map()
    {
        Enter();
        UIMgr.instance.ShowUI(UIWorldMap.Screen);
        Host.Run(2);
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        var camera = GlobalManager.mainCamera!.Object.Need<CityCamera>();
        var (events, view) = (PointerEvents.Current, (camera.Center, camera.Distance));
        var button = Monkey.Monkey.PixelOf(UIMgr.instance.GetUI("UIMainUI")!.Need("World/Icon"));
        events.Move(button);
        events.Scroll(Vector2.UnitY);
        events.Press();
        events.Move(button + new Vector2(-40, 60));
        events.Move(button + new Vector2(-80, 120));
        events.Release();
        Host.Run(1);
        Assert.Equal(view, (camera.Center, camera.Distance));
    }

    [Fact]
    public void A_tap_on_a_building_opens_its_menu_and_that_its_screen()
    {
        Enter();
        // The main screen has laid itself out over the city by then.
        Host.Run(2, 1 / 60f);
        // A tap is lost while the server is awaited.
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        var at = GlobalManager.mainCamera!.WorldToViewport(Slots.Need("1").Transform.Position + Vector3.UnitY);
        PointerEvents.Current.Click(
            new Vector2(at.X * Host.Application.ScreenWidth, at.Y * Host.Application.ScreenHeight));
        WaitFor(() => UIMgr.instance.IsUIActive(UICityMenu.Screen));
        // Else the name would lie below the menu's buttons.
        var neighbour = UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/2/bottomInfo").Need<Widget>();
        Assert.Equal(0, neighbour.Alpha);
        Choose("word_upgrade");
        WaitFor(() => UIMgr.instance.IsUIActive("CastleBuildingInfoUI"));
        Assert.False(UIMgr.instance.IsUIActive(UICityMenu.Screen));
        Assert.Equal(1, neighbour.Alpha);
    }

    [Fact]
    public void A_buildings_screen_opens_at_once_and_the_way_to_a_building_ends_even_when_it_is_broken_off()
    {
        Enter();
        var main = UIMgr.instance.FindUI("UIMainUI")!.NeedInChildren<Panel>();
        var camera = GlobalManager.mainCamera!.Object.Need<CityCamera>();
        Host.Run(2, 1 / 60f);
        ZubCityController.ShowBuildUpgradePanel("61");
        Assert.Equal(0.1f, main.Alpha);
        WaitFor(() => UIMgr.instance.IsUIStarted(UIMgr.instance.GetUI("ResourcesBuildingInfoUI")));
        UIMgr.instance.CloseUI("ResourcesBuildingInfoUI");
        Host.Run(1, 1 / 60f);
        Assert.Equal(1, main.Alpha);

        var isThere = false;
        ZhuChengCityController.MoveToBuildIdu("1", () => isThere = true);
        Assert.False(isThere);
        camera.OnDragStarted();
        Assert.True(isThere);
    }

    [Fact]
    public void What_buildings_have_produced_is_taken_with_a_tap()
    {
        var city = Enter();
        var sign = UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/61/top/tips/CollectResourcesBg");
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
    public void A_task_leads_to_the_button_that_does_it_and_is_forgotten_then(string id, string screen, string type,
        int before, int after)
    {
        var city = Enter();
        Assert.Equal(before, city.GetBuildCount(type));
        TaskManager.instance.DoTask(new TaskObj(id, ConfigManager.Row("task_growth", id)) { fn = TaskObj.Running });
        if (screen == "ResourcesBuildingInfoUI")
        {
            WaitFor(() => UIMgr.instance.IsUIActive(UICityMenu.Screen) && ArrowManager.GetNameArrowShow() != null);
            WaitFor(() => !GlobalManager.requestMgr.isBusy);
            Choose("word_upgrade");
        }
        WaitFor(() => ArrowManager.GetNameArrowShow() == "UpgradeBtn");
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(screen)!.Need("UpgradeBtn"));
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
        var flight = UIMgr.instance.GetUI(UITaskReward.Screen)!.Need("flowRoot").Children.Single();
        Assert.All(flight.GetComponentsInChildren<Widget>(includeInactive: false),
            widget => Assert.Equal(Layers.UI, widget.Object.Layer));
    }

    [Theory]
    [InlineData("1", "build_name_B1", "CastleBuildingMilitaryInfoUI")]
    [InlineData("1", "Maincity_68", "HeroGuardingCityUI")]
    [InlineData("2", "Maincity_68", "CityDefenseWallUI")]
    [InlineData("2", "word_details", "B2BuildingDetailUI")]
    [InlineData("3", "build_name_B13", "WatchTowerWarningUI")]
    [InlineData("41", "word_training", "TrainingSoldierUI")]
    public void Menus_lead_to_what_their_buildings_are_for(string slot, string entry, string screen)
    {
        Enter();
        OpenMenu(slot);
        Choose(entry);
        WaitFor(() => UIMgr.instance.IsUIActive(screen));
    }

    [Fact]
    public void Warnings_that_are_opened_over_the_world_stand_over_the_city_and_lead_back()
    {
        Enter();
        UIWorldMap.Show(null);
        WaitFor(() => UIMain.inWorld);
        Host.Run(3);
        // As after many other screens.
        UIMgr.instance.DestoryUI(UIMgr.instance.GetUI("UIMainUI")!.Need<XUI>());
        UIWatchTowerWarning.Show("1", new Vector2(40, 60), true);
        WaitFor(() => UIMgr.instance.IsUIActive("WatchTowerWarningUI"));
        Host.Run(5);
        Assert.True(UIMgr.instance.IsUIActive("WatchTowerWarningUI") && UIMain.inCity);
        UIMgr.instance.CloseUI("WatchTowerWarningUI");
        WaitFor(() => UIMain.inWorld);
    }

    [Fact]
    public void A_tap_beside_the_menu_closes_it_and_gives_up_the_task_and_a_rising_building_is_finished_for_the_shown_price()
    {
        var city = Enter();
        TaskManager.instance.waitTask = new TaskObj("GD_1", ConfigManager.Row("task_growth", "GD_1"));
        OpenMenu("1");
        PointerEvents.Current.Click(new Vector2(320, 760));
        Host.Run(0.1f);
        Assert.Null(TaskManager.instance.waitTask);
        UICityMenu.Close();
        Assert.Null(Slots.Need("1").GetComponentInChildren<TweenBuildingColor>());

        city.UpgradeBuilding("B1", "1", 0, null);
        WaitFor(() => IsShown("1/UpgradeBuildingAnim"));
        UIMgr.instance.CloseUI("CompensationUI");
        var diamonds = city.SelfRes.GetInt("D");
        OpenMenu("1");
        Choose("menu_finish_now");
        Host.Run(0.5f);
        var tip = UIMgr.instance.GetUI("UpgradeItemTipUI")!;
        var price = int.Parse(tip.GetWidget<Label>("NeedDiamond").Text,
            System.Globalization.CultureInfo.InvariantCulture);
        PointerEvents.Current.ClickOn(tip.Need("btn"));
        WaitFor(() => city.castleLevel == 5);
        Assert.InRange(diamonds - city.SelfRes.GetInt("D"), 1, price);
    }

    [Fact]
    public void A_building_drops_into_place_though_it_is_tapped_and_frees_the_view()
    {
        Enter();
        var (slot, told) = (Slots.Need("61").Need<SceneItem>(), "");
        Game.eventService.SetEventListener("UpdateMapView", Game,
            e => told = e.ps.GetString("unlockIdu") + e.ps.GetString("buildIdu"));
        slot.UnlockBuildingEffect("3");
        Assert.False(GlobalManager.cameraController.CanExcuteNextAction);
        WaitFor(() => slot.buildingModel!.Transform.LocalPosition.Y > 1);
        slot.ShakeBuilding();
        WaitFor(() => told == "361");
        Assert.True(GlobalManager.cameraController.CanExcuteNextAction);
        Assert.True(GlobalManager.mainCamera!.Object.Need<CityCamera>().canDrag);
    }

    private void OpenMenu(string slot)
    {
        Slots.Need(slot).Need<SceneItem>().OnClick();
        WaitFor(() => UIMgr.instance.IsUIActive(UICityMenu.Screen));
    }

    private void Choose(string key)
    {
        Host.Run(0.6f, 1 / 60f);
        PointerEvents.Current.ClickOn(
            UIMgr.instance.GetUI(UICityMenu.Screen)!.GetComponentsInChildren<Label>(includeInactive: false)
                .Single(label => label.Text == Localization.Get(key)).Object.Parent!);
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
        WaitFor(() =>
            Game.currentState is CtoCityState { isStartOK: true } && Slots.Find("1/buildingModel/B1") != null);
        return player.GetZubCityController();
    }

    private bool IsShown(string path) => Slots.Need(path).ActiveInHierarchy;

    private static string LabelOf(string slot, string name) =>
        UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/" + slot).Need(name).Need<Label>().Text;
}
