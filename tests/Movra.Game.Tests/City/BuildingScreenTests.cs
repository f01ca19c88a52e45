/*
 * The tests open building screens over a city from the constructor's JSON and press their buttons
 * with simulated clicks at screen pixels. Tap and GetLabelText both go through WaitForScreen, so a
 * test can name a screen as soon as it has caused it to open. Results are then checked in the city
 * controller's data, on the labels, or in the panel's redIndex, which is -1 when no condition for
 * the upgrade is unmet. Some tests write queue times or star flags straight into the client's data
 * to reach a state without waiting for it.
 */
using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>Tests the screens of buildings by tapping their buttons.</summary>
public sealed class BuildingScreenTests() : ServerTest("""
    {"user_info":{"score":{"W":900000,"S":900000,"R":900000,"D":5000}},"bagView":{"item_list":{"BUILD_HIRE":0}},
     "soldier_list":{"S1":{"sum":1200,"hurt":3}},
     "maincity":{"building_list":{"1":{"build_lv":7},"2":{"build_lv":7},"20":{"build_id":"B19","build_lv":7},
       "61":{"build_id":"B3","build_lv":4},"62":{"build_id":"B17","build_lv":1},"41":{"build_id":"B7","build_lv":40,"tips":40}}}}
    """)
{
    /// <summary>
    /// The screen that opens for both the farm in slot 61 and the hospital in slot 62.
    /// </summary>
    private const string ResourceScreen = "ResourcesBuildingInfoUI";

    [Fact]
    public void A_building_chosen_for_an_empty_slot_is_constructed_and_its_preview_model_disappears()
    {
        // Slot 24 is absent from the constructor's JSON, so it is free for a new building.
        var city = EnterGame().GetZubCityController();
        UICityFunctionBuilding.Show("inside_function_building", "24");
        Tap("CityFunctionBuildingUI", "B18/BuildName");
        Tap("CityFunctionBuildingUI", "buildBtn");
        Tap("BuildBuildingInfoUI", "UpgradeBtn");

        WaitFor(() => !UIMgr.instance.IsUIActive("BuildBuildingInfoUI"));
        Assert.Equal("B18", city.GetBuildByIdu("24")!.GetString("build_id"));
        // The preview is drawn by a camera of its own that casts shadows. The extra run gives the
        // closed screen time to remove it before the cameras are searched.
        Host.Run(1);
        Assert.DoesNotContain(GlobalManager.root.GetComponentsInChildren<Camera>(), camera => camera.ShadowReach > 0);
    }

    [Fact]
    public void A_farm_is_upgraded_for_the_shown_price_and_can_be_demolished_but_a_hospital_in_use_cannot()
    {
        var player = EnterGame();
        var city = player.GetZubCityController();
        ZubCityController.ShowBuildUpgradePanel("61");
        // The price is read before the click, because the panel shows the next level's price once
        // the upgrade is done. A price of 0 opens no confirmation, so that tap is skipped.
        var price = WaitForScreen(ResourceScreen).Need<XBuildingPublicInfo>().Upgrade_need_diamond;
        Tap(ResourceScreen, "SpeedDiamondBtn");
        if (price > 0)
            Tap("BuyItemMessageBox", "btn");
        WaitFor(() => GetLabelText(ResourceScreen, "title").EndsWith("Lv.5", StringComparison.Ordinal));
        Assert.Equal(5000 - price, player.GetPropController().GetInt("user_info.score.D"));

        Tap(ResourceScreen, "RemoveBuildBtn");
        Tap("MessageBox", "btnList/0");
        WaitFor(() => !UIMgr.instance.IsUIActive(ResourceScreen));
        Assert.Null(city.GetBuildByIdu("61"));

        // The three wounded soldiers in the constructor's JSON keep the hospital in use, so its
        // button must not even open the question that the farm's button opened.
        ZubCityController.ShowBuildUpgradePanel("62");
        Tap(ResourceScreen, "RemoveBuildBtn");
        Assert.False(UIMgr.instance.IsUIActive("MessageBox"));
    }

    [Fact]
    public void A_nearly_finished_construction_can_be_finished_from_the_list_of_conditions()
    {
        var city = EnterGame().GetZubCityController();
        city.UpgradeBuilding("B17", "62", 0, null);
        // Zero means that no queue is idle. The hospital's construction now blocks the farm's
        // upgrade, which is the condition that the screen lists first.
        WaitFor(() => city.GetIdleBuildingQueue() == 0);
        ZubCityController.ShowBuildUpgradePanel("61");
        var panel = WaitForScreen(ResourceScreen).Need<XBuildingPublicInfo>();
        Assert.False(panel.canDiamondSpeedUp);

        // The button beside the first condition finishes the hospital, from level 1 to 2, and the
        // open panel has to notice that by itself.
        Tap(ResourceScreen, "List/0/AddResBtn");
        WaitFor(() => panel.redIndex == -1);
        Assert.Equal(2, city.GetBuildLvByIdu("62"));
    }

    [Theory]
    [InlineData(ResourceScreen)]
    [InlineData("BuildBuildingInfoUI")]
    public void An_open_screen_updates_when_another_construction_ends(string screen)
    {
        var city = EnterGame().GetZubCityController();
        city.UpgradeBuilding("B17", "62", 0, null);
        WaitFor(() => city.GetIdleBuildingQueue() == 0);
        if (screen == ResourceScreen)
            ZubCityController.ShowBuildUpgradePanel("61");
        else
            UIBuildBuildingInfo.Show("B18", 24);
        var panel = WaitForScreen(screen).Need<XBuildingPublicInfo>();
        // Makes sure that the busy builder is shown as an unmet condition first. Otherwise the
        // final check for -1 would pass without any update of the screen.
        Assert.NotEqual(-1, panel.redIndex);

        var isDone = false;
        city.FreeBuildBuilding("62", 1, 1, _ => isDone = true);
        WaitFor(() => isDone);
        Assert.Equal(-1, panel.redIndex);
    }

    [Fact]
    public void A_building_that_is_finished_while_its_screen_is_open_shows_its_new_level()
    {
        var city = EnterGame().GetZubCityController();
        city.UpgradeBuilding("B17", "62", 0, null);
        WaitFor(() => city.GetIdleBuildingQueue() == 0);
        // Sets the end time to 0, so the construction counts as over while its level is still 1.
        // The level changes only after FreeBuildBuilding, with the screen already open.
        city.SetBuildingQueueTime(1, 0);
        ZubCityController.ShowBuildUpgradePanel("62");
        Assert.EndsWith("Lv.1", GetLabelText(ResourceScreen, "title"));

        city.FreeBuildBuilding("62", 1, 1, null);
        WaitFor(() => GetLabelText(ResourceScreen, "title").EndsWith("Lv.2", StringComparison.Ordinal));
    }

    [Fact]
    public void A_confirmed_star_appears_on_the_buildings_screen()
    {
        var city = EnterGame().GetZubCityController();
        // Building 41 has a star to confirm, as its tips value shows. While the queue says that it
        // is under construction for another 600 seconds, the star's screen must stay closed.
        city.BuildingQueue!["build_idu"] = "41";
        city.SetBuildingQueueTime(1, TimeMgr.instance.GetTimeStamp() + 600);
        ZubCityController.ShowBuildUpgradePanel("41");
        Assert.False(UIMgr.instance.IsUIActive("BuildingUpgradeStarUI"));

        // With the construction over, opening the same building brings up the star's screen, which
        // shows the change from 0 stars to 1.
        city.SetBuildingQueueTime(1, 0);
        ZubCityController.ShowBuildUpgradePanel("41");
        Assert.Equal(("0", "1"),
            (GetLabelText("BuildingUpgradeStarUI", "star1"), GetLabelText("BuildingUpgradeStarUI", "star2")));

        Tap("BuildingUpgradeStarUI", "btn");
        WaitFor(() => WaitForScreen("BarracksBuildingInfoUI").GetWidget<XList>("XBigBuildStarList").count == 1);
    }

    [Theory]
    [InlineData("UpgradeBtn")]
    [InlineData("SpeedDiamondBtn")]
    public void A_star_has_to_be_confirmed_before_the_next_upgrade(string button)
    {
        // Marks a star as unconfirmed on the farm, whose level is also 4. This opens the star's
        // screen along with the building's.
        EnterGame().GetPropController().SetInt("maincity.building_list.61.tips", 4);
        ZubCityController.ShowBuildUpgradePanel("61");
        WaitForScreen("BuildingUpgradeStarUI");
        UIMgr.instance.CloseUI("BuildingUpgradeStarUI");
        // The star's screen has to be gone before the button is tapped, or the last wait would
        // find the old one and prove nothing.
        WaitFor(() => !UIMgr.instance.IsUIActive("BuildingUpgradeStarUI"));
        Tap(ResourceScreen, button);
        WaitForScreen("BuildingUpgradeStarUI");
    }

    [Fact]
    public void After_a_second_builder_is_hired_his_screen_shows_how_long_he_stays()
    {
        var city = EnterGame().GetZubCityController();
        UIBuildHireTip.Show();
        Assert.Equal("150", GetLabelText("BuildHireTipUI", "NeedResCount"));
        // The bag holds no BUILD_HIRE item, so using one leads to a purchase. The wait also covers
        // the closing of the screen, so that the next Show is checked on a newly opened one.
        Tap("BuildHireTipUI", "UseItem");
        Tap("BuyItemMessageBox", "btn");
        WaitFor(() => city.GetBuildQueueActiveTime(2) > 0 && !UIMgr.instance.IsUIActive("BuildHireTipUI"));

        UIBuildHireTip.Show();
        var hireScreen = WaitForScreen("BuildHireTipUI");
        Assert.Equal((true, false), (hireScreen.Need("ItemActive").ActiveSelf, hireScreen.Need("Need").ActiveSelf));
    }

    [Fact]
    public void The_castles_page_shows_values_of_the_current_level_during_an_upgrade()
    {
        var city = EnterGame().GetZubCityController();
        city.UpgradeBuilding("B1", "1", 0, null);
        WaitFor(() => city.TryGetBuildOnUpgradeQueenData("1") is not null);
        UICastleBuildingMilitaryInfo.Show("1");
        var screen = WaitForScreen("CastleBuildingMilitaryInfoUI");
        // The labels are read from the list's cells, so the list needs entries first.
        WaitFor(() => screen.GetWidget<XListForMultiTemplates>("2/list").Any());

        var values = screen.GetComponentsInChildren<Label>()
            .Where(label => label.Object is { Name: "value", ActiveInHierarchy: true })
            .Select(label => label.Text);
        // The query runs here, not where it is declared. The third value, 1,200, is the sum of S1
        // in the constructor's JSON.
        Assert.Equal(["3,500", "0/1", "1,200", "0%"], values.Take(4));
    }

    /// <summary>
    /// Returns a screen when it is active and initialized, after a short further run in which its
    /// contents can settle.
    /// </summary>
    private SceneObject WaitForScreen(string screen)
    {
        WaitFor(() => UIMgr.instance.IsUIActive(screen) && UIMgr.instance.FindUI(screen)!.Need<XUI>().IsInitOver());
        Host.Run(0.1f);
        return UIMgr.instance.FindUI(screen)!;
    }

    private string GetLabelText(string screen, string labelName) =>
        WaitForScreen(screen).GetWidget<Label>(labelName).Text;

    /// <summary>
    /// Clicks only when the topmost object at the button's pixel belongs to the named screen, so a
    /// window that still covers it delays the click. The position is computed again for the click,
    /// because the layout can move during the wait.
    /// </summary>
    private void Tap(string screen, string buttonName)
    {
        var (ui, pointer) = (WaitForScreen(screen), PointerEvents.Current);
        WaitFor(() => pointer.Pick(GetPixel(), out _)?.GetComponentInParent<XUI>()?.Object == ui);
        pointer.Click(GetPixel());
        Host.Run(0.1f);

        // Scales the viewport position, which runs from 0 to 1, to pixels: 0.5 on a screen 1,000
        // pixels wide gives 500.
        Vector2 GetPixel()
        {
            var viewportPoint = PointerEvents.CameraOf(ui)!.WorldToViewport(ui.Need(buttonName).Transform.Position);
            return new Vector2(viewportPoint.X * Host.Application.ScreenWidth,
                viewportPoint.Y * Host.Application.ScreenHeight);
        }
    }
}
