/*
 * Opens building pages through the game's own entry points and reads the widgets that result. A
 * test first puts any config table it needs into Files, then creates the player, then opens a
 * screen and lets the host run so that the page can fill. The helpers reduce a screen to plain
 * strings, so "list,toggle_next" also states that the other parts are hidden.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>
/// Tests the pages that list the effects of each level and star of a building, and the list of buildings offered for an
/// empty slot.
/// </summary>
public sealed class LevelTableTests : GameTest
{
    /// <summary>
    /// The marked entry is a star on the star tab and a building level on the level tab. B1 at 35
    /// opens the level tab, whose rows end at 30, and marks that last row; at 45 it opens the star
    /// tab and marks star 1. B32 at 30 shows one star and marks none.
    /// </summary>
    [Theory]
    [InlineData("B1", 45, "star", "1,2", "1")]
    [InlineData("B1", 35, "level", "1..30", "30")]
    [InlineData("B16", 12, "level", "1..30", "12")]
    [InlineData("B32", 40, "star", "1,2", "1")]
    [InlineData("B32", 30, "star", "1", "")]
    public void The_list_of_levels_opens_on_the_current_levels_tab_and_marks_that_level(string type, int level,
        string expectedTab,
        string expectedLevels, string expectedMarkedLevels)
    {
        CreateCity("{}");
        ZubCityController.ShowBuildDetailUI(type, level, "1");
        Host.Run(0.1f);

        var screen = UIMgr.instance.FindUI(type + "BuildingDetailUI")!;
        var visibleRows = screen.GetWidget<XList>("list").Where(row => row.Object.ActiveSelf).ToList();
        var visibleLevels = visibleRows.ConvertAll(row => row.GetWidget<Label>("level").Text);
        Assert.Equal(expectedTab, screen.GetWidget<UIToggleEx>("Toggle").currentTab!.Name);
        // More than two rows are reduced to the first and last label, so thirty rows read "1..30",
        // while two rows read "1,2".
        Assert.Equal(expectedLevels, visibleLevels.Count > 2
            ? $"{visibleLevels[0]}..{visibleLevels[^1]}" : string.Join(',', visibleLevels));
        Assert.Equal(expectedMarkedLevels,
            string.Join(',',
                visibleRows.Where(row => ((Sprite)row).Image == "bg_hengdi")
                    .Select(row => row.GetWidget<Label>("level").Text)));
    }

    [Fact]
    public void Pages_turn_within_their_limits_and_start_at_the_first_when_reopened()
    {
        CreateCity("{}");
        var screen = OpenDetails("B25", "B25");
        Assert.Equal("list,toggle_next", GetVisibleParts(screen));

        Click(screen, "toggle_next");
        Assert.Equal("list_2,toggle_last", GetVisibleParts(screen));
        Assert.Equal(["1-10", "1%"], GetFirstRow(screen, "list_2"));

        // The screen is closed on its second page, so opening it again shows whether the page
        // position was carried over.
        Click(screen, "Close");
        Assert.Equal("list,toggle_next", GetVisibleParts(OpenDetails("B25", "B25")));
    }

    [Fact]
    public void A_farm_has_a_second_page_only_on_the_tab_with_extra_effects()
    {
        var levels = Enumerable.Range(1, 40).Select(level => $$"""
            "{{level}}":{"effect_show":{"p_speed":1500},"extra_effect":"{{(level == 40 ? "extra_stars" : "")}}"}
            """);
        // In a $$ string only doubled braces insert a value. The spaces keep the closing braces of
        // the JSON from running into those.
        Files.Add("config/building.json", $$"""{"B3":{ {{string.Join(',', levels)}} } }""");
        CreateCity("{}");
        var screen = OpenDetails("B3", "Resources");
        Assert.Equal("list", GetVisibleParts(screen));
        Assert.Equal(["1", "0", "1,500", "0"], GetFirstRow(screen, "list"));

        Click(screen, "star");
        Click(screen, "toggle_next");
        Click(screen, "toggle_next");
        Assert.Equal("list_2,toggle_last,toggle_next", GetVisibleParts(screen));
        Click(screen, "Toggle/level");
        Assert.Equal("list", GetVisibleParts(screen));
    }

    /// <summary>
    /// 3 beds with a buff of 0.5 make 4.5, which gives 4, and 5 beds make 7.5, which gives 8.
    /// Rounding halves up would turn the 4.5 into 5, so the second case is the one that tells the
    /// two rules apart.
    /// </summary>
    [Theory]
    [InlineData(1000, 0.25, "1,250")]
    [InlineData(3, 0.5, "4")]
    [InlineData(5, 0.5, "8")]
    public void Hospital_beds_include_the_buff_and_halves_are_rounded_to_even(int beds, double buff,
        string expectedBeds)
    {
        Files.Add("config/building.json", $$"""{"B17":{"1":{"effect_show":{"contain_ws_num":{{beds}} } } } }""");
        CreatePlayer(JsonTree.Create("update_buff", JsonTree.Create("10_contain_ws_s", buff)));
        Assert.Equal(["1", expectedBeds], GetFirstRow(OpenDetails("B17", "B17"), "list"));
    }

    [Theory]
    [InlineData("inside_function_building", "B27,B18,B25,B16,B22,B32", "B27")]
    [InlineData("outward_resources_building", "B3,B4,B17", "B3")]
    [InlineData("outward_house_building", "B11", "B11")]
    [InlineData("outward_barracks_building", "B8,B9,B10", "B8")]
    public void An_empty_slot_offers_the_buildings_that_are_still_allowed(string slotKind, string expectedTypes,
        string expectedSelection)
    {
        // One B3 of two stands, so B3 is still offered, while B6 has used up its one and B5 allows
        // none. B11 is offered although one stands and its number is 1. Types without an entry,
        // such as B8, are offered if the city has none, which leaves out B7 and B19.
        Files.Add("config/building_num.json", """{"1":{"B6":1,"B3":2,"B4":1,"B5":0,"B17":1,"B11":1}}""");
        CreateCity("""
            {"building_list":{"1":{"build_id":"B1","build_lv":1},"20":{"build_id":"B19","build_lv":1},"41":{"build_id":"B7","build_lv":1},
             "45":{"build_id":"B11","build_lv":1},"61":{"build_id":"B6","build_lv":1},"62":{"build_id":"B3","build_lv":1}}}
            """);
        UICityFunctionBuilding.Show(slotKind, "70");
        Host.Run(0.1f);

        var offers = UIMgr.instance.FindUI("CityFunctionBuildingUI")!.GetWidget<XList>("list").ToList();
        Assert.Equal(expectedTypes, string.Join(',', offers.Select(offer => offer.Object.Name)));
        Assert.Equal(expectedSelection,
            Assert.Single(offers, offer => offer.Object.Need("selected").ActiveSelf).Object.Name);
    }

    private static string GetVisibleParts(SceneObject screen) =>
        string.Join(',',
            ((string[])["list", "list_2", "toggle_last",
                "toggle_next"]).Where(name => screen.Need(name).ActiveInHierarchy));

    private static IEnumerable<string> GetFirstRow(SceneObject screen, string listName) =>
        screen.GetWidget<XList>(listName)[0].Object.GetComponentsInChildren<Label>().Select(cell => cell.Text);

    /// <summary>
    /// The prefix is separate from the type because a screen need not be named after its building:
    /// B3 opens ResourcesBuildingDetailUI.
    /// </summary>
    private SceneObject OpenDetails(string type, string screenPrefix)
    {
        ZubCityController.ShowBuildDetailUI(type, 1, "1");
        Host.Run(0.1f);
        return UIMgr.instance.FindUI(screenPrefix + "BuildingDetailUI")!;
    }

    private void Click(SceneObject screen, string buttonName)
    {
        PointerEvents.Current.ClickOn(screen.Need(buttonName));
        Host.Run(0.5f);
    }

    private void CreateCity(string cityJson)
    {
        var creation =
            Game.StartStepRoutine<SceneObject>(
                ObjectBuilder.CreateMainPlayer(JsonTree.Parse($$"""{"maincity":{{cityJson}}}""")!));
        // Runs frames until the routine ends, but at most 60, one second of game time, so that a
        // stuck routine can't hang the test.
        for (var i = 0; i < 60 && !creation.isOver; i++)
            Host.RunFrame(1 / 60f);
    }
}
