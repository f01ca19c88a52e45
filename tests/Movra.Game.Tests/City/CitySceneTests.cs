using System.Numerics;
using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>Tests the city's 3D scene with its signs, menus and camera.</summary>
public sealed class CitySceneTests() : ServerTest("""
    {"user_info":{"score":{"W":900000,"S":900000,"D":5000}},
     "maincity":{"building_list":{"1":{"build_lv":4},"2":{"build_lv":4},"61":{"start_time":1000}}}}
    """)
{
    private SceneObject Slots => Host.Scenes.Find("City/building")!;

    [Fact]
    public void Slots_show_the_players_buildings_and_their_changes()
    {
        var city = EnterCity();
        Assert.NotNull(Slots.Find("1/buildingModel/B1"));
        Assert.Equal("4", GetSignText("1", "level"));
        Assert.Equal(Localization.Get("build_name_B1"), GetSignText("1", "name"));
        Assert.False(IsShown("1/UpgradeBuildingAnim"));
        var upgradeArrow = UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/1/bottomInfo/seal/level_up");
        Assert.True(upgradeArrow.ActiveSelf);

        city.UpgradeBuilding("B1", "1", 0, null);
        WaitFor(() => IsShown("1/UpgradeBuildingAnim"));
        Assert.True(UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/1/build_progress").ActiveSelf);
        Assert.False(upgradeArrow.ActiveSelf);

        OpenMenu("1");
        // Waits until the start time has passed. Finishing for diamonds sets the end time to the start time, so the
        // construction would seem to go on if the client's clock then stepped back by a second.
        var start = city.GetBuildQueueData("1")!.GetInt("start_time");
        WaitFor(() => TimeMgr.instance.GetTimeStamp() > start);
        city.BuildingDiamondBuild("1", 1, null);
        WaitFor(() => GetSignText("1", "level") == "5" && !IsShown("1/UpgradeBuildingAnim"));
        TapMenuEntry("word_upgrade");
        WaitFor(() => UIMgr.instance.IsUIActive("CastleBuildingInfoUI"));
    }

    [Fact]
    public void A_tap_on_the_sign_of_an_empty_slot_shows_what_can_be_built()
    {
        EnterCity();
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("ZhuChengUI")!.Need("building").GetSubObjects()
            .Select(static slot => slot.Find("plot")).First(static sign => sign is { ActiveSelf: true })!);
        WaitFor(() => UIMgr.instance.IsUIActive("CityFunctionBuildingUI"));
    }

    [Fact]
    public void An_unconverted_essence_shows_a_badge_once_the_castles_level_unlocks_alchemy()
    {
        var city = EnterCity();
        var player = GlobalManager.main_actor!;
        var guide = player.GetGuideController();
        city.UpdateAlchemyData(1, "ESSENCE1", 0);
        Assert.False(guide.IsNeedHandle("alchemy"));
        player.GetPropController().SetInt("maincity.building_list.1.build_lv", 6);
        Assert.True(guide.IsNeedHandle("alchemy"));
    }

    [Fact]
    public void The_house_of_love_is_locked_and_shows_no_bubble_until_the_castle_unlocks_it()
    {
        EnterCity();
        var signs = UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/7");
        Assert.True(signs.Need("block_lock").ActiveSelf);
        Assert.Null(signs.Find("top/tips/TipBg"));

        GlobalManager.main_actor!.GetPropController().SetInt("maincity.building_list.1.build_lv", 6);
        WaitFor(() => !signs.Need("block_lock").ActiveSelf && signs.Find("top/tips/TipBg") is { ActiveSelf: true });
    }

    [Fact]
    public void Every_slot_in_the_tables_exists_in_the_scene_and_every_building_has_a_model()
    {
        EnterCity();
        Assert.DoesNotContain(ConfigManager.Table("building_pos").Keys,
            slot => Slots.Find(slot)?.GetComponent<SceneItem>() is null);
        Assert.DoesNotContain(ConfigManager.Table("building").Keys,
            type => ResourceManager.Load<Engine.Assets.Template>("models/building/" + type) == null);
    }

    /// <summary>
    /// Opens more screens than the cache keeps (20). The hidden screen with the buildings' signs may then be destroyed
    /// in the frame in which it is shown again.
    /// </summary>
    [Fact]
    public void Signs_reappear_however_many_screens_have_been_opened()
    {
        string[] screens =
        [
            "PacketUI", "TreasureUI", "LordInfoUI", "VIPUI", "MessageBox", "CommonTipUI", "ChangeFlagUI",
            "ChangeLordNameUI", "SkinUI", "MountUI", "GenderChangeUI", "LordHeadUI", "WorldMapGoToUI",
            "ChangeHeadIconUI", "GiftCodeUI", "BlackListUI", "FriendMgrUI", "TaskUI", "RankUI",
            "JailListUI", "AlchemyUI", "ActivityUI",
        ];
        EnterCity();
        for (var screenCount = 14; screenCount <= screens.Length; screenCount++)
        {
            foreach (var screen in screens.Take(screenCount))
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
                $"after {screenCount} screens");
        }
    }

    [Fact]
    public void Dragging_moves_the_city_with_the_pointer_up_to_its_limits()
    {
        EnterCity();
        var camera = GlobalManager.mainCamera!.Object.Need<CityCamera>();
        var pointer = PointerEvents.Current;
        var startCenter = camera.Center;
        var startPixel = new Vector2(320, 300);
        var groundPoint = FindGroundPoint(startPixel);
        pointer.Move(startPixel);
        pointer.Press();
        pointer.Move(startPixel + new Vector2(40, 30));
        pointer.Move(startPixel + new Vector2(60, 50));
        Assert.NotEqual(startCenter, camera.Center);
        Assert.InRange(Vector3.Distance(groundPoint, FindGroundPoint(startPixel + new Vector2(60, 50))), 0, 0.1f);

        pointer.Move(startPixel + new Vector2(90000, 0));
        pointer.Release();
        Host.Run(1, 1 / 60f);
        Assert.Equal(camera.Area.X, camera.Center.X);
    }

    [Fact]
    public void Dragging_and_zooming_on_a_button_over_the_map_does_not_move_the_city()
    {
        EnterCity();
        UIMgr.instance.ShowUI(UIWorldMap.Screen);
        Host.Run(2);
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        var camera = GlobalManager.mainCamera!.Object.Need<CityCamera>();
        var (pointer, oldView) = (PointerEvents.Current, (camera.Center, camera.Distance));
        var buttonPixel = Monkey.Monkey.PixelOf(UIMgr.instance.GetUI("UIMainUI")!.Need("World/Icon"));
        pointer.Move(buttonPixel);
        pointer.Scroll(Vector2.UnitY);
        pointer.Press();
        pointer.Move(buttonPixel + new Vector2(-40, 60));
        pointer.Move(buttonPixel + new Vector2(-80, 120));
        pointer.Release();
        Host.Run(1);
        Assert.Equal(oldView, (camera.Center, camera.Distance));
    }

    [Fact]
    public void A_tap_that_slips_on_a_button_of_the_main_screen_counts_while_the_player_steers()
    {
        EnterCity();
        InputMgr.instance.SetMainHeroState(InputMgr.enMainHeroState.ManualMove);
        Host.Run(2, 1 / 60f);
        var pointer = PointerEvents.Current;
        SceneObject? clicked = null;
        pointer.Clicked += target => clicked = target;
        var button = UIMgr.instance.GetUI("UIMainUI")!.Need<UIMain>().xSubObject("LordIcon");
        pointer.Move(Monkey.Monkey.PixelOf(button));
        pointer.Press();
        pointer.Move(Monkey.Monkey.PixelOf(button) + new Vector2(18, 5));
        pointer.Release();
        Assert.Equal(button, clicked);
    }

    [Fact]
    public void The_view_stays_on_a_tapped_building_until_the_player_steers_again()
    {
        EnterCity();
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("UIMainUI")!.Need("AutoCutTree"));
        Host.Run(3, 1 / 60f);
        InputState.Current.Press(Key.Down);
        Host.Run(1, 1 / 60f);
        InputState.Current.Release(Key.Down);
        OpenMenu("1");
        var camera = GlobalManager.mainCamera!.Object.Need<CityCamera>();
        WaitFor(() => !camera.isMoving);
        var center = camera.Center;
        Host.Run(1, 1 / 60f);
        Assert.Equal(center, camera.Center);

        InputState.Current.Press(Key.Down);
        WaitFor(() => !UIMgr.instance.IsUIActive(UICityMenu.Screen));
        InputState.Current.Release(Key.Down);
    }

    [Fact]
    public void A_tap_on_a_building_opens_its_menu_which_leads_to_its_screen()
    {
        EnterCity();
        // Waits for the layout of the main screen, which lies over the city.
        Host.Run(2, 1 / 60f);
        // Waits for pending replies, because the game ignores taps until they arrive.
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        var viewportPoint =
            GlobalManager.mainCamera!.WorldToViewport(Slots.Need("1").Transform.Position + Vector3.UnitY);
        PointerEvents.Current.Click(
            new Vector2(viewportPoint.X * Host.Application.ScreenWidth,
                viewportPoint.Y * Host.Application.ScreenHeight));
        WaitFor(() => UIMgr.instance.IsUIActive(UICityMenu.Screen));
        // The names of neighbouring buildings are hidden, because the menu's buttons would overlap them.
        var neighbourSign = UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/2/bottomInfo").Need<Widget>();
        Assert.Equal(0, neighbourSign.Alpha);
        TapMenuEntry("word_upgrade");
        WaitFor(() => UIMgr.instance.IsUIActive("CastleBuildingInfoUI"));
        Assert.False(UIMgr.instance.IsUIActive(UICityMenu.Screen));
        Assert.Equal(1, neighbourSign.Alpha);
    }

    [Fact]
    public void A_buildings_screen_opens_at_once_and_a_camera_move_calls_back_even_if_interrupted()
    {
        EnterCity();
        var mainPanel = UIMgr.instance.FindUI("UIMainUI")!.NeedInChildren<Panel>();
        var camera = GlobalManager.mainCamera!.Object.Need<CityCamera>();
        Host.Run(2, 1 / 60f);
        ZubCityController.ShowBuildUpgradePanel("61");
        Assert.Equal(0.1f, mainPanel.Alpha);
        WaitFor(() => UIMgr.instance.IsUIStarted(UIMgr.instance.GetUI("ResourcesBuildingInfoUI")));
        UIMgr.instance.CloseUI("ResourcesBuildingInfoUI");
        Host.Run(1, 1 / 60f);
        Assert.Equal(1, mainPanel.Alpha);

        var hasArrived = false;
        ZhuChengCityController.MoveToBuildIdu("1", () => hasArrived = true);
        Assert.False(hasArrived);
        camera.OnDragStarted();
        Assert.True(hasArrived);
    }

    [Fact]
    public void A_tap_collects_what_a_building_has_produced_even_if_another_ones_nameplate_lies_there()
    {
        var city = EnterCity();
        var signs = UIMgr.instance.GetUI("ZhuChengUI")!.Need("building");
        var sign = signs.Need("61/top/tips/CollectResourcesBg");
        Assert.True(sign.ActiveInHierarchy);
        foreach (var slot in signs.GetSubObjects())
            if (slot.Find("bottomInfo") is { } nameplate)
                nameplate.Transform.Position = sign.Transform.Position;
        Assert.DoesNotContain(sign.GetComponentInParent<Panel>()!.Widgets.SkipWhile(widget => widget.Object != sign),
            static widget => widget.Object.Path.Contains("bottomInfo"));
        var food = city.SelfRes.GetInt64("R");
        PointerEvents.Current.Click(Monkey.Monkey.PixelOf(sign));
        WaitFor(() => city.SelfRes.GetInt64("R") > food);
        Host.Run(6, 1 / 60f);
        Assert.False(sign.ActiveInHierarchy);
    }

    [Theory]
    [InlineData("GD_2", "ResourcesBuildingInfoUI", "B6", 1, 1)]
    [InlineData("GD_6", "BuildBuildingInfoUI", "B4", 0, 1)]
    [InlineData("GD_7", "BuildBuildingInfoUI", "B3", 1, 2)]
    public void A_construction_task_points_to_the_upgrade_button_until_it_is_tapped(string id, string screen,
        string type,
        int oldCount, int newCount)
    {
        var city = EnterCity();
        Assert.Equal(oldCount, city.GetBuildCount(type));
        TaskManager.instance.DoTask(new TaskObj(id, ConfigManager.Row("task_growth", id)) { fn = TaskObj.Running });
        if (screen == "ResourcesBuildingInfoUI")
        {
            WaitFor(() => UIMgr.instance.IsUIActive(UICityMenu.Screen) && ArrowManager.GetNameArrowShow() != null);
            WaitFor(() => !GlobalManager.requestMgr.isBusy);
            TapMenuEntry("word_upgrade");
        }
        WaitFor(() => ArrowManager.GetNameArrowShow() == "UpgradeBtn");
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(screen)!.Need("UpgradeBtn"));
        WaitFor(() => city.IsBuilding(type) && !UIMgr.instance.IsUIActive(screen));
        Assert.Equal(newCount, city.GetBuildCount(type));
        Assert.Null(TaskManager.instance.waitTask);
    }

    [Theory]
    [InlineData("GD_102")]
    [InlineData("GD_803")]
    public void A_task_leads_to_the_construction_of_the_missing_barracks_or_forge(string id)
    {
        EnterCity();
        GlobalManager.main_actor!.GetPropController().SetInt("maincity.building_list.1.build_lv", 7);
        TaskManager.instance.DoTask(new TaskObj(id, ConfigManager.Row("task_growth", id)) { fn = TaskObj.Running });
        WaitFor(() => UIMgr.instance.IsUIActive("BuildBuildingInfoUI"));
    }

    [Fact]
    public void A_second_builder_is_led_to_a_building_on_which_the_first_one_isnt_working()
    {
        var city = EnterCity();
        city.UpgradeBuilding("B17", "63", 0, null);
        city.BuySecondQueue("BUILD_HIRE", 1, 1, null);
        WaitFor(() => city.BuildingIsInQueue("63") && city.GetIdleBuildingQueue() == 2);
        UIBuildHireTip.Show();
        Host.Run(1);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("BuildHireTipUI")!.Need("UseItem"));
        WaitFor(() => ArrowManager.GetNameArrowShow() != null);
        // For a building under construction, the arrow would point at its entry in the list of work instead.
        Assert.Equal(ArrowManager.OTHER_NAME, ArrowManager.GetNameArrowShow());
    }

    [Fact]
    public void Flying_rewards_are_visible_to_the_widgets_camera()
    {
        EnterCity();
        UITaskReward.ShowGetRewardsFlowToTopLeft(JsonTree.Create("SPD1", 3), null, null);
        Host.Run(0.1f);
        var flyingReward = UIMgr.instance.GetUI(UITaskReward.Screen)!.Need("flowRoot").Children.Single();
        Assert.All(flyingReward.GetComponentsInChildren<Widget>(includeInactive: false),
            widget => Assert.Equal(Layers.UI, widget.Object.Layer));
    }

    [Theory]
    [InlineData("1", "build_name_B1", "CastleBuildingMilitaryInfoUI")]
    [InlineData("1", "Maincity_68", "HeroGuardingCityUI")]
    [InlineData("2", "Maincity_68", "CityDefenseWallUI")]
    [InlineData("2", "word_details", "B2BuildingDetailUI")]
    [InlineData("3", "build_name_B13", "WatchTowerWarningUI")]
    [InlineData("41", "word_training", "TrainingSoldierUI")]
    public void Menu_entries_open_their_screens(string slot, string entry, string screen)
    {
        EnterCity();
        OpenMenu(slot);
        TapMenuEntry(entry);
        WaitFor(() => UIMgr.instance.IsUIActive(screen));
    }

    [Fact]
    public void Attack_warnings_opened_on_the_world_map_appear_over_the_city_and_lead_back()
    {
        EnterCity();
        UIWorldMap.ShowAndMove(40, 60, false, 2, null, null, true);
        WaitFor(() => UIMain.inWorld);
        Host.Run(3);
        // Destroys the main screen, as the cache does after many other screens have been opened.
        UIMgr.instance.DestoryUI(UIMgr.instance.GetUI("UIMainUI")!.Need<XUI>());
        UIWatchTowerWarning.Show("1", new Vector2(40, 60), true);
        WaitFor(() => UIMgr.instance.IsUIActive("WatchTowerWarningUI"));
        Host.Run(5);
        Assert.True(UIMgr.instance.IsUIActive("WatchTowerWarningUI") && UIMain.inCity);
        UIMgr.instance.CloseUI("WatchTowerWarningUI");
        WaitFor(() => UIMain.inWorld);
        Assert.Equal(2, GlobalManager.main_actor!.GetZubPropController().k);
    }

    [Fact]
    public void A_tap_beside_the_menu_cancels_the_task_and_a_construction_is_finished_for_the_shown_price()
    {
        var city = EnterCity();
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
        var oldDiamonds = city.SelfRes.GetInt("D");
        OpenMenu("1");
        TapMenuEntry("menu_finish_now");
        Host.Run(0.5f);
        var priceScreen = UIMgr.instance.GetUI("UpgradeItemTipUI")!;
        var price = int.Parse(priceScreen.GetWidget<Label>("NeedDiamond").Text,
            System.Globalization.CultureInfo.InvariantCulture);
        PointerEvents.Current.ClickOn(priceScreen.Need("btn"));
        WaitFor(() => city.castleLevel == 5);
        Assert.InRange(oldDiamonds - city.SelfRes.GetInt("D"), 1, price);
    }

    [Fact]
    public void A_new_building_drops_into_place_even_if_tapped_and_then_unlocks_the_camera()
    {
        EnterCity();
        var (slot, updatedSlots) = (Slots.Need("61").Need<SceneItem>(), "");
        Game.eventService.SetEventListener("UpdateMapView", Game,
            e => updatedSlots = e.ps.GetString("unlockIdu") + e.ps.GetString("buildIdu"));
        slot.UnlockBuildingEffect("3");
        Assert.False(GlobalManager.cameraController.CanExcuteNextAction);
        WaitFor(() => slot.buildingModel!.Transform.LocalPosition.Y > 1);
        slot.ShakeBuilding();
        WaitFor(() => updatedSlots == "361");
        Assert.True(GlobalManager.cameraController.CanExcuteNextAction);
        Assert.True(GlobalManager.mainCamera!.Object.Need<CityCamera>().canDrag);
    }

    private void OpenMenu(string slot)
    {
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("ZhuChengUI")!.Need($"building/{slot}/bottomInfo"));
        WaitFor(() => UIMgr.instance.IsUIActive(UICityMenu.Screen));
    }

    private void TapMenuEntry(string key)
    {
        Host.Run(0.6f, 1 / 60f);
        PointerEvents.Current.ClickOn(
            UIMgr.instance.GetUI(UICityMenu.Screen)!.GetComponentsInChildren<Label>(includeInactive: false)
                .Single(label => label.Text == Localization.Get(key)).Object.Parent!);
    }

    private static Vector3 FindGroundPoint(Vector2 pixel)
    {
        var ray = GlobalManager.mainCamera!.ScreenPointToRay(pixel);
        return ray.Origin - ray.Direction * (ray.Origin.Y / ray.Direction.Y);
    }

    private ZubCityController EnterCity()
    {
        var player = EnterGame();
        Game.GotoState("City");
        WaitFor(() =>
            Game.currentState is CtoCityState { isStartOK: true } && Slots.Find("1/buildingModel/B1") != null);
        return player.GetZubCityController();
    }

    private bool IsShown(string path) => Slots.Need(path).ActiveInHierarchy;

    private static string GetSignText(string slot, string name) =>
        UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/" + slot).Need(name).Need<Label>().Text;
}
