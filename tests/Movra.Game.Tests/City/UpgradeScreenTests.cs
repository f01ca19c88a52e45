/*
 * Opens building screens on a small made-up configuration and checks what they show. A test adds
 * its config files, creates a player through CreateCity or the base class, opens the screen and
 * reads its rows, labels or flags. Files and player data must be in place before the screen opens.
 * Builder and shield times are relative to the game clock, so they are still running, or already
 * over, whenever the test is run.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.City;

/// <summary>Tests the conditions, prices, effects and buttons on the upgrade screens of buildings.</summary>
public sealed class UpgradeScreenTests : GameTest
{
    /// <summary>
    /// Level 2 has the conditions under test, and level 3 adds effects that level 2 lacks. The farm
    /// in CreateCity has level 1, so its screen shows the conditions of level 2.
    /// </summary>
    private const string FarmTable = """
        {"B3":{"1":{"need_time":5},
          "2":{"need_time":3600,"lord_lv":3,"need_build":{"B1":2},"need_res":{"W":1000,"S":10},"effect_show":{"p_speed":100,"rate":"10%"}},
          "3":{"need_time":10,"effect_show":{"p_speed":150,"rate":"15%","new":7,"newRate":"3%"}}}}
        """;

    public UpgradeScreenTests()
    {
        Files.Add("config/building.json", FarmTable);
        Files.Add("config/f_funtion_unlock_h5.json", "{}");
    }

    private static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>
    /// The marked row is numbered by its place before sorting, with -1 for none. In the second case
    /// one wood is missing: its row moves to the front but keeps number 2, after lord and castle.
    /// Diamonds can replace the wood, but not a lord level or a free builder, so the third and
    /// fourth cases forbid buying.
    /// </summary>
    [Theory]
    [InlineData(3, 2, 1000, 0, 0, "tb_lingzhu|MiniB1|W|S", -1, true)]
    [InlineData(3, 2, 999, 0, 0, "W|tb_lingzhu|MiniB1|S", 2, true)]
    [InlineData(2, 1, 0, 0, 0, "tb_lingzhu|W|MiniB1|S", 0, false)]
    [InlineData(3, 2, 1000, 900, 0, "image_jinzhichui|btn_jianzaoguyong|tb_lingzhu|MiniB1|W|S", 1, false)]
    [InlineData(3, 2, 1000, 900, 900, "btn_jianzaoguyong|tb_lingzhu|MiniB1|W|S", -1, true)]
    public void Unmet_conditions_come_first_and_diamonds_replace_only_resources(
        int lordLevel, int castleLevel, int wood, int busySeconds, int hiredSeconds, string expectedIcons,
        int markedRow, bool canBuy)
    {
        CreateCity(lordLevel, castleLevel, wood, busySeconds, hiredSeconds);
        var panel = OpenFarmScreen();

        Assert.Equal(expectedIcons,
            string.Join('|', GetConditionRows().Select(row => row.GetWidget<Sprite>("icon").Image)));
        Assert.Equal((markedRow, canBuy), (panel.redIndex, panel.canDiamondSpeedUp));
        // Without an unmet condition there is no row to mark, so the rest does not apply.
        if (markedRow < 0)
            return;
        PointerEvents.Current.ClickOn(panel.xSubObject("UpgradeBtn"));
        // Rows are found by name, because their position on the screen has changed with the
        // sorting.
        var mark = GetConditionRows().Single(row => row.Name == $"{markedRow}").Need("red");
        Assert.True(mark.ActiveSelf);
        // The mark is a short hint that must vanish by itself within a second.
        Host.Run(1);
        Assert.False(mark.ActiveSelf);
    }

    [Fact]
    public void The_open_screen_updates_when_the_second_builder_leaves()
    {
        // Created before the city, whose builder times are calculated from the current time.
        using var clock = new ManualClock();
        CreateCity(3, 2, 1000, busySeconds: 900, hiredSeconds: 5);
        var panel = OpenFarmScreen();
        Assert.Equal(-1, panel.redIndex);

        clock.Advance(7);
        // Moving the clock does not draw frames; the screen needs them to notice that the 5 hired
        // seconds are over. The first builder is busy for 900, so the result equals the fourth
        // case above.
        Host.Run(7);
        Assert.Equal((1, false), (panel.redIndex, panel.canDiamondSpeedUp));
    }

    [Fact]
    public void Buffs_shorten_the_time_and_lower_the_price()
    {
        // The buffs divide: 3600 / 1.2 = 3000 seconds, shown as 50:00, and 1000 / 1.25 = 800 wood.
        CreateCity(3, 2, 500, 0, 0, """{"10_spd_build":0.2,"10_spd_build_res":0.25}""");
        var panel = OpenFarmScreen();

        Assert.Equal("50:00", panel.xLabel("RealTime").Text);
        // The wood row comes first because its condition is unmet.
        Assert.EndsWith("/ 800", GetConditionRows().First().GetWidget<Label>("amount").Text);
        var items = GlobalManager.main_actor!.GetZubItemController();
        var freeSeconds = GlobalManager.main_actor!.GetMainActorController().vip_free_time;
        // The price covers the time beyond the free seconds and the missing wood, 800 - 500 = 300.
        // The 10 S suffice and add nothing.
        Assert.Equal(items.GetNeedDiamond("T", 3000 - freeSeconds) + items.GetNeedDiamond("W", 300),
            panel.Upgrade_need_diamond);
    }

    /// <summary>
    /// Growth is the difference between levels 2 and 3, such as 150 - 100 or 15% - 10%. An effect
    /// that level 2 does not have yields an empty text instead of its full value.
    /// </summary>
    [Theory]
    [InlineData("p_speed", "+50")]
    [InlineData("rate", "+5%")]
    [InlineData("new", "")]
    [InlineData("newRate", "")]
    public void Effects_show_how_much_the_next_level_adds(string key, string expectedGrowth)
    {
        CreateCity(3, 2, 0, 0, 0);
        var type = ConfigManager.Row("building", "B3");
        Assert.Equal(expectedGrowth,
            XBuildingPublicInfo.GetNextEffectValStr(type.GetSubJsonTree("2.effect_show"),
                type.GetSubJsonTree("3.effect_show"), "W", key));
    }

    [Fact]
    public void A_farms_output_and_its_growth_include_the_same_buffs()
    {
        CreatePlayer(JsonTree.Parse("""
            {"update_buff":{"10_RES_yield":0.5},"maincity":{"building_list":{"61":{"build_id":"B3","build_lv":2} } } }
            """)!);
        // Both parts get the 50% buff: 100 * 1.5 = 150 and (150 - 100) * 1.5 = 75.
        Assert.Contains("150 [6CD14F]+75",
            OpenFarmScreen().Object.GetComponentsInChildren<Label>().Select(label => label.Text));
    }

    [Theory]
    [InlineData(29, false, "DownDragInfo,RightInfo", 0)]
    [InlineData(30, false, "StarBtn", 0)]
    [InlineData(30, true, "DownDragInfo,RightInfo,ConditionStarList", 0)]
    [InlineData(43, true, "DownDragInfo,RightInfo,ConditionStarList,BigStarG", 4)]
    [InlineData(44, true, "Tips,BigStarG", 1)]
    public void Stars_require_the_star_tower_and_the_top_level_has_no_conditions(int level, bool hasTower,
        string expectedParts, int expectedStars)
    {
        // Fills the empty rows with a building time. There is no row after 44, which makes it the
        // top level.
        Files.Add("config/building.json",
            """{"B3":{"29":{},"30":{},"31":{},"43":{},"44":{}}}""".Replace("{}", """{"need_time":5}"""));
        // Slot 28 holds the star tower B32 or, without a tower, another building of the same
        // level. Spaces separate the closing braces because two in a row are reserved for
        // interpolation in this kind of literal.
        CreatePlayer(JsonTree.Parse($$"""
            {"maincity":{"building_list":{"61":{"build_id":"B3","build_lv":{{level}} },
             "28":{"build_id":"{{(hasTower ? "B32" : "B19")}}","build_lv":40} } } }
            """)!);
        var panel = OpenFarmScreen();

        string[] parts = ["StarBtn", "Tips", "DownDragInfo", "RightInfo", "ConditionStarList", "BigStarG"];
        // The visible parts are joined in the order of the array, so the expected texts must
        // follow that order.
        Assert.Equal(expectedParts, string.Join(',', parts.Where(part => panel.xSubObject(part).ActiveInHierarchy)));
        Assert.Equal(expectedStars,
            panel.Object.GetComponentsInChildren<Sprite>()
                .Count(star => star.Object is { Name: "Star", ActiveInHierarchy: true }));
    }

    /// <summary>
    /// The question depends on both values: the castle going from 6 to 7, and a shield of type 2.
    /// Changing either one lets the upgrade start without asking.
    /// </summary>
    [Theory]
    [InlineData(6, 2, true)]
    [InlineData(6, 1, false)]
    [InlineData(5, 2, false)]
    public void The_castle_asks_before_an_upgrade_ends_the_shield_of_a_new_player(int level, int shieldType,
        bool asksToConfirm)
    {
        Files.Add("config/building.json", """{"B1":{"6":{"need_time":5},"7":{"need_time":5}}}""");
        // The shield still has 900 seconds to run, and the builder is free, so nothing else stops
        // the upgrade.
        CreatePlayer(JsonTree.Parse($$"""
            {"time_buff":{"10_shield":[{"add":{{shieldType}},"endTime":{{Now + 900}} }]},
             "maincity":{"queue":{"1":{"time":0} },"building_list":{"1":{"build_id":"B1","build_lv":{{level}} } } } }
            """)!);
        ZubCityController.ShowBuildUpgradePanel("1");
        Host.Run(0.1f);

        PointerEvents.Current.ClickOn(GuideActionManager.GetClickRect("btn_build_up")!);
        Host.Run(0.1f);
        Assert.Equal(asksToConfirm, UIMgr.instance.IsUIActive("MessageBox"));
    }

    /// <summary>
    /// Reads the rows anew at every call, in the order shown. The farm screen must be open.
    /// </summary>
    private static IEnumerable<SceneObject> GetConditionRows() =>
        UIMgr.instance.FindUI("ResourcesBuildingInfoUI")!.GetWidget<XList>("List").Object.GetSubObjects();

    /// <summary>
    /// Runs a few frames after the request, so that the screen is built before it is searched.
    /// </summary>
    private XBuildingPublicInfo OpenFarmScreen()
    {
        ZubCityController.ShowBuildUpgradePanel("61");
        Host.Run(0.1f);
        return UIMgr.instance.FindUI("ResourcesBuildingInfoUI")!.Need<XBuildingPublicInfo>();
    }

    /// <summary>
    /// Puts a castle in slot 1 and a level 1 farm in slot 61. The first builder is busy for
    /// busySeconds and the second is hired for hiredSeconds; 0 means that the time ends now, so the
    /// first is free or the second absent.
    /// </summary>
    private void CreateCity(int lordLevel, int castleLevel, int wood, int busySeconds, int hiredSeconds,
        string buffs = "{}")
    {
        var data = JsonTree.Parse($$$"""
            {"lord":{"lv":{{{lordLevel}}}},"user_info":{"score":{"W":{{{wood}}},"S":10}},"update_buff":{{{buffs}}},"maincity":{
              "building_list":{"1":{"build_id":"B1","build_lv":{{{castleLevel}}}},"61":{"build_id":"B3","build_lv":1}},
              "queue":{"1":{"time":{{{Now + busySeconds}}},"build_idu":"2"},"2":{"time":0,"queue_time":{{{Now + hiredSeconds}}} } } } }
            """)!;
        var creation = Game.StartStepRoutine<SceneObject>(ObjectBuilder.CreateMainPlayer(data));
        // Creation is spread over several frames. The loop gives it one second at most and goes on
        // without an error if that is not enough.
        for (var i = 0; i < 60 && !creation.isOver; i++)
            Host.RunFrame(1 / 60f);
    }
}
