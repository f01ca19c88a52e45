/*
 * Drives the crystal screens as a player would and compares screens, bag, slots, buffs and red
 * points after each step. The initial data puts CSL1_2 into the first slot and leaves two slots
 * empty, with a castle of level 8. Clicks send requests to the loopback server, so a test must
 * wait for the reply to reach the client before it checks the outcome. Later steps of a test build
 * on the bag left by earlier ones.
 */
namespace Movra.Game.Tests.Items;

/// <summary>Tests putting crystals into slots and combining them, with the loopback server.</summary>
public sealed class CrystalTests() : PlayerTest("""
    {"bagView":{"item_list":{"CSL1_1":9,"CSL1_3":1,"CSL2_1":3,"CSL2_9":4,"CSL3_1":1}},
     "maincity":{"building_list":{"1":{"build_lv":8}}},"crystal":["CSL1_2","",""]}
    """)
{
    [Fact]
    public void Red_points_show_when_crystals_can_be_socketed_or_combined()
    {
        var (crystalController, redPointController, buffController) =
            (Player.Need<TreasureController>(), Player.GetGuideController(), Player.GetZubBuffController());
        // The first slot is filled, but its point shows because the bag's CSL1_3 is better than
        // the CSL1_2 in the slot.
        WaitFor(() => redPointController.IsNeedHandle("crystal.0"));
        // Four equal crystals make one of the next level. Just the nine CSL1_1 qualify: there are
        // three CSL2_1, and CSL2_9 has the highest level.
        Assert.True(redPointController.IsNeedHandle("crystal.canCompound"));
        // The third slot needs a higher castle level.
        Assert.Equal((true, false),
            (redPointController.IsNeedHandle("crystal.1"), redPointController.IsNeedHandle("crystal.2")));

        UITreasure.Show(null);
        var treasureScreen = Screen("TreasureUI");
        Assert.False(treasureScreen.xButton("setBtn").Enabled);
        Click(treasureScreen, "list/0/vb");
        Click(treasureScreen, "setBtn");
        WaitFor(() => crystalController.Crystals[0] == "CSL1_3" && !redPointController.IsNeedHandle("crystal.0"));
        // Replacing a crystal returns the old one to the bag, hence one CSL1_2.
        Assert.Equal(
            (0, 1, 0.06f), (GetOwnedCount("CSL1_3"), GetOwnedCount("CSL1_2"), buffController.GetBuffValue("10_hp")));

        Click(Screen("TreasureUI"), "list/1/vb");
        Click(treasureScreen, "synthesisBtn");
        var screen = (UISynthesis)Screen("SynthesisUI");
        // Nine crystals allow 9 / 4 = 2 combinations, which is also the preselected number. Input
        // is kept between 1 and that maximum.
        Assert.Equal((2, 1, 2),
            (int.Parse(screen.xLabel("NumBtnDrag/num").Text), screen.ClampNum(0), screen.ClampNum(50)));
        Click(screen, "SyntheticBtn");
        // Two combinations use up 8 of the 9 crystals. Together with the one returned earlier
        // there are 3 CSL1_2, too few for another combination, so the point disappears.
        WaitFor(() => GetOwnedCount("CSL1_1") == 1 && !redPointController.IsNeedHandle("crystal.canCompound"));
        Assert.Equal(3, GetOwnedCount("CSL1_2"));

        Click(Screen("TreasureUI"), "unSet");
        WaitFor(() => GetOwnedCount("CSL1_3") == 1 && treasureScreen.xSubObject("Add").ActiveSelf);
        Assert.Equal(0, buffController.GetBuffValue("10_hp"));

        Store.SetInt("maincity.building_list.1.build_lv", 12);
        WaitFor(() => redPointController.IsNeedHandle("crystal.2"));
    }

    [Fact]
    public void A_second_click_on_a_crystal_closes_its_panel_and_a_third_opens_it()
    {
        UITreasure.Show(null);
        var treasureScreen = Screen("TreasureUI");
        // The last click goes to another crystal while the panel is open, which must switch the
        // panel's content instead of closing it.
        foreach (var (index, isShown) in ((int, bool)[])[(0, true), (0, false), (0, true), (1, true)])
        {
            Click(treasureScreen, $"list/{index}/vb");
            Assert.Equal(isShown, treasureScreen.xSubObject("EquipPopDetail").ActiveSelf);
        }
    }

    [Fact]
    public void Too_few_crystals_or_those_of_the_highest_level_cannot_be_combined()
    {
        // Four pieces would be enough, but level 9 is the highest, so a message appears.
        UISynthesis.Show("CSL2_9", GetOwnedCount("CSL2_9"));
        WaitForMessage("castle_tipsB3");
        UISynthesis.Show("CSL2_1", GetOwnedCount("CSL2_1"));
        var screen = Screen("SynthesisUI");
        // With three of four crystals, the third place is filled and the fourth shows its plus
        // sign.
        Assert.Equal((false, true), (screen.xSubObject("3/Add").ActiveSelf, screen.xSubObject("4/Add").ActiveSelf));
        Click(screen, "SyntheticBtn");
        WaitForMessage("msg_code_122");
    }

    [Fact]
    public void The_tab_of_a_locked_kind_cannot_be_opened()
    {
        UITreasure.Show(null);
        var tabs = Screen("TreasureUI").xWidget<UIToggleEx>("Toggle");
        tabs.SetTab("venery");
        Assert.Equal("justice", tabs.currentTab!.Name);
        Assert.True(IsOpen("AutoHiddenMessageUI"));
    }

    [Fact]
    public void The_bubble_over_the_treasure_hall_opens_its_screen()
    {
        Run<object>(Game.StartBattleAsync("City", JsonTree.Create("init", true)));
        // The city's screen and the bubble appear some time after the scene starts. Until then a
        // part of the path is null, which doesn't match the pattern.
        WaitFor(() =>
            UIMgr.instance.GetUI("ZhuChengUI")?.Find("building/27/top/tips/TipBg") is { ActiveInHierarchy: true });
        Assert.IsType<TreasureItem>(
            Assert.Single(
                Host.Scenes.Find("City/building/27")!.GetComponentsInChildren<SceneItem>(includeInactive: true)));
        Click(UIMgr.instance.GetUI("ZhuChengUI")!.Need("building/27/top/tips/TipBg"));
        Screen("TreasureUI");
    }
}
