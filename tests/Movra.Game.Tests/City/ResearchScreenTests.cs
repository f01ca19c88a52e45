/*
 * Plays research, talents, buffs and alchemy against a player whose starting data is given as
 * JSON. The screen tests open a page, click its parts by name, and compare the shown text with the
 * client's stored values or with the server's replies. OpenTechnology walks from the institute in
 * slot 20 to the details of one technology. Changes made with InTransaction bypass the client, so
 * the tests then wait until the client shows or stores the result.
 */
using System.Text.Json.Nodes;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.City;

/// <summary>
/// Castle and institute start at level 12 and most resources are plentiful, but R is only 100. That
/// shortage drives the research tests, so raising it would remove the refusals and extra costs they
/// look for.
/// </summary>
public sealed class ResearchScreenTests() : PlayerTest("""
    {"maincity":{"building_list":{"1":{"build_lv":12},"20":{"build_id":"B19","build_idu":"20","build_lv":12,"start_time":0}}},
     "user_info":{"score":{"D":90000,"W":900000,"S":900000,"R":100}},"techView":{"tech":{"BUILDERS":3,"SCHOLARS":2}},"genius_point":6}
    """)
{
    private ZubCityController City => Player.GetZubCityController();

    /// <summary>
    /// Computed anew on each access, so a test must save the old value before it changes a
    /// technology or talent.
    /// </summary>
    private float ResearchSpeed => Player.GetZubBuffController().GetTotalBuffValue(BuffKeys.SPD_TECHNOLOGY);

    [Fact]
    public void Research_has_the_shown_price_and_duration_and_its_effect_shortens_the_next_research()
    {
        var (oldSpeed, oldPower) = (ResearchSpeed, Store.GetInt("lord.sword"));

        // The player has too little food. So the normal research is refused, and the price in diamonds includes the
        // missing food.
        var screen = OpenTechnology(category: 1, "FARMING");
        Click(screen, "UpgradeBtn");
        Assert.True(screen.xSubObject("list/0/red").ActiveSelf);
        // Operands are evaluated from left to right, so the first research is finished before the
        // second page opens. The second price therefore no longer benefits from the 100 R, which
        // the first purchase has used up.
        var totalPrice = ResearchAtOnce(screen) + ResearchAtOnce(OpenTechnology(category: 2, "SCHOLARS"));
        Assert.Equal((90000 - totalPrice, 0), (GetOwnedCount("D"), GetOwnedCount("R")));
        Assert.True(Store.GetInt("lord.sword") > oldPower);

        Click(OpenTechnology(category: 2, "BUILDERS"), "UpgradeBtn");
        WaitFor(() => !IsOpen("InstituteTechUI"));

        // Asks the server for the building instead of reading the client's store, so the end time
        // below is the one the server keeps.
        var institute = Request("IndexAction.run").res.GetSubJsonTree("maincity.building_list.20")!;
        // The player has level 3 of BUILDERS, so row 4 holds the next duration. The speed was read
        // before any research, and the extra 0.02 in 1.02 is what the finished research adds. With
        // an old speed of 0.03, for example, the time is divided by 1.05.
        var seconds = (int)Math.Round(
            ConfigManager.Table("kelda_technology").GetInt("3.BUILDERS.4.need_time") / (1.02 + oldSpeed));
        Assert.Equal(XCountdown.GetTimeString(XCountdown.GetModeBySeconds(seconds), seconds, "", ""),
            screen.xLabel("RealTime").Text);
        // The remaining time shrinks while the test runs, hence the wide margin below. The two
        // seconds above allow for a small difference between the clocks.
        Assert.InRange(institute.GetInt("end_time") - TimeMgr.instance.GetTimeStamp(), seconds - 60, seconds + 2);

        // Reads the price before clicking, because the page changes with the purchase, and returns
        // it so that the caller can compare the shown price with the diamonds really spent.
        int ResearchAtOnce(XUI page)
        {
            var price = int.Parse(page.xLabel("diamond_value").Text);
            Click(page, "SpeedDiamondBtn");
            AgreeToPrice();
            Screen("TechnologyTechItemUI");
            return price;
        }
    }

    [Fact]
    public void Diamonds_cannot_replace_a_missing_technology_but_its_condition_leads_to_it()
    {
        // Finds the only marked condition, a missing technology. The missing food isn't marked, because diamonds could
        // replace it.
        var screen = OpenTechnology(category: 1, "MASONRY");
        Click(screen, "SpeedDiamondBtn");
        // Single throws if no row or more than one row is marked, so this also proves that nothing
        // else is reported as missing.
        var markedCondition = screen.xSubObject("list").GetSubObjects().Single(
            static row => row.ActiveSelf && row.FindSubObject("red") is { ActiveSelf: true });
        Assert.False(IsOpen("MessageBox"));
        Click(markedCondition.Need("AddResBtn"));
        // The same screen stays in use for the required technology, so the test waits for the
        // displayed name to change instead of for a screen to open.
        WaitFor(() => Screen("TechnologyTechItemUI").xLabel("techName").Text == TechRules.NameOf("FARMING"));
    }

    [Fact]
    public void A_missing_level_of_the_institute_leads_to_its_upgrade_even_from_the_world_map()
    {
        EnterCity();
        UIWorldMap.Show(null);
        Screen(UIWorldMap.Screen);
        // Lowers the stored level from 12 to 1, which leaves the first condition of BUILDERS unmet
        // and gives its row a button to follow.
        Store.SetInt("maincity.building_list.20.build_lv", 1);
        UITechnologyTechItem.TryShow("BUILDERS", "20");
        Click(Screen("TechnologyTechItemUI"), "list/0/AddResBtn");
        WaitFor(() => UIMain.inCity && IsOpen("FunctionBuildingInfoUI"));
        Assert.False(IsOpen("TechnologyTechItemUI"));
    }

    [Fact]
    public void The_institute_opens_a_tasks_technology_only_once()
    {
        // The waiting task must be set before the institute opens. The first call then goes
        // straight to the technology, while the second stops at the institute, as it does in tests
        // without a task.
        TaskManager.instance.waitTask = new TaskObj("GD_501", ConfigManager.Row("task_growth", "GD_501"));
        UIInstituteTech.OpenForTask("20");
        Click(Screen("TechnologyTechItemUI"), "Close");
        UIInstituteTech.OpenForTask("20");
        Screen("InstituteTechUI");
    }

    [Fact]
    public void Long_research_can_be_finished_for_diamonds_and_short_research_for_free()
    {
        City.StudyTech(3, "BUILDERS", "20", null);
        WaitFor(() => City.TechOnUpgrade("BUILDERS"));
        UIInstituteTech.OpenForTask("20");
        Click(Screen("InstituteTechUI"), "btn_help");
        Click(Screen("StrongestUnionJoinUI"), "Close");
        // The help button led away to another screen, so the institute is opened again before its
        // diamond button is used.
        UIInstituteTech.OpenForTask("20");
        Click(Screen("InstituteTechUI"), "btn_diamond");
        WaitFor(() => !IsOpen("InstituteTechUI"));
        Assert.False(City.TechOnUpgrade("BUILDERS"));

        // Uses a resource item first, because 100 R are too few for FARMING. The research is
        // requested in the callback, so it cannot overtake the reply for the item.
        Items.UseItems("RES_R1", 1, _ => City.StudyTech(2, "FARMING", "20", null));
        WaitFor(() => City.TechOnUpgrade("FARMING"));
        UIInstituteTech.OpenForTask("20");
        Click(Screen("InstituteTechUI"), "FreeTechBtn");
        WaitFor(() => !City.TechOnUpgrade("FARMING"));
    }

    [Fact]
    public void Talents_are_learnt_in_order_until_the_points_are_used_up_and_give_buffs()
    {
        var oldSpeed = ResearchSpeed;
        UILordTech.Show("");
        var points = int.Parse(Screen("LordTechUI").xLabel("GeniusPointNum").Text);
        // Asks the server directly, to show that it refuses G_RESEARCH too while the earlier
        // talent is missing, and not just the screen.
        Assert.NotEqual("ok", Request("LordAction.studyGenius", "type", "2", "genius_id", "G_RESEARCH").error);

        Click(Screen("LordTechUI"), "list/G_RESEARCH");
        Click(Screen("UpgradeTechUI"), "UnLockBtn");
        Click(Screen("UpgradeTechUI"), "UpgradeBtn");
        Click(Screen("UpgradeTechUI"), "FullLevelBtn");
        WaitFor(() => !IsOpen("UpgradeTechUI"));

        // G_BUILD takes three points before G_RESEARCH can be learnt. With 6 points, 3 levels
        // remain, which add 3 * 0.02 = 0.06 to the research speed.
        var learntLevels = points - 3;
        Assert.Equal((3, learntLevels, "0"),
            (Store.GetInt("genius.G_BUILD"), Store.GetInt("genius.G_RESEARCH"),
                Screen("LordTechUI").xLabel("GeniusPointNum").Text));
        Assert.Equal(oldSpeed + learntLevels * 0.02f, ResearchSpeed, 4);

        Player.Need<LordGeniusController>().ResetLordGenius("2", null);
        WaitFor(() => Store.GetInt("genius_point") == points);
        Assert.Equal(oldSpeed, ResearchSpeed, 4);

        InTransaction(static tx => tx.GetPlayer(1).AddLordExp(100_000));
        // The screen is not reopened here, so the new points must reach the label that is already
        // shown.
        WaitFor(() => int.Parse(Screen("LordTechUI").xLabel("GeniusPointNum").Text) > points);
    }

    [Theory]
    [InlineData("kelda_technology", "effect")]
    [InlineData("kelda_genius", "buff_effect")]
    public void Every_technology_and_talent_can_be_finished_and_gives_known_buffs(string table, string column)
    {
        foreach (var tree in ConfigManager.Table(table).Values.Cast<JsonTree>())
        {
            // Compares the number of entries with the number of distinct positions, so two entries
            // of a tree may not share a place.
            Assert.Equal(tree.Count, tree.Values.Cast<JsonTree>().DistinctBy(rows => rows.GetJson("0.pos")).Count());
            foreach (var rows in tree.Values.Cast<JsonTree>())
            {
                // Rows are keyed from 0, so the last level of a technology with 11 rows is row 10.
                var lastLevel = rows.GetSubJsonTree($"{rows.Count - 1}")!;
                Assert.InRange(lastLevel.GetInt("up_need_buildlv"), 0, 30);
                Assert.All(lastLevel.GetSubJsonTree(column)!.Keys,
                    buff => Assert.NotNull(ConfigManager.GetConfig("kelda_buff_type", buff)));
                // A required level must exist in the same tree and lie at a smaller y than the
                // entry that needs it. A missing row yields int.MaxValue and fails the comparison,
                // and an entry without requirements passes.
                Assert.All(lastLevel.GetSubJsonTree("need_tech")?.Keys ?? [], requirement => Assert.True(
                    tree.GetInt($"{requirement}.{lastLevel.GetInt("need_tech." + requirement)}.pos.y",
                        int.MaxValue) < lastLevel.GetInt("pos.y"), requirement));
            }
        }
    }

    [Fact]
    public void The_buff_overview_shows_a_peace_shield_until_war_ends_it_and_no_time_for_an_expired_item()
    {
        // Waits, because the client ignores requests for the peace shield in the first seconds of a game.
        Host.Run(3);
        UICastleBuildingIncrease.Show(-1);
        Click(Screen("CastleBuildingIncreaseUI"), "Increase888/IncreaseList/0/UseBtn");

        WaitFor(() => Screen("CastleBuildingIncreaseUI").xSubObject("Increase888").Need("ProgressBar").ActiveSelf);
        InTransaction(static tx => tx.GetPlayer(1).MakeWar());
        WaitFor(() => !Screen("CastleBuildingIncreaseUI").xSubObject("Increase888").Need("ProgressBar").ActiveSelf);
        Assert.True(Screen("CastleBuildingIncreaseUI").xSubObject("Increase888").Need("Cd").ActiveSelf);
        // An end time one second in the past is enough to count as expired, so no time may be
        // shown.
        Assert.Equal("", UICastleBuildingIncrease.BuffInfoView(ConfigManager.Row("kelda_increase", "1.1"),
            JsonTree.Create("SHIELD_8", JsonTree.Create("endTime", TimeMgr.instance.GetTimeStamp() - 1)), true));
    }

    [Fact]
    public void Alchemy_converts_an_essence_and_shows_the_remaining_time()
    {
        UIAlchemy.Show();
        Click(Screen("AlchemyUI"), "slots/1");
        Click(Screen("AlchemyDetailUI"), "btn");
        WaitFor(() => !IsOpen("AlchemyDetailUI"));

        // Conversion lasts 7200 seconds, and up to 200 of them may pass before the countdown is
        // read.
        Assert.InRange(Screen("AlchemyUI").xSubObject("slots/1").GetWidget<XCountdown>("countdown").remainingSeconds,
            7000, 7200);
    }

    [Fact]
    public void New_essences_appear_at_once_or_as_soon_as_a_chest_is_free()
    {
        // These five essences join the one the player already has, which makes six: three of each
        // kind, as the final check expects.
        InTransaction(static tx => tx.GetPlayer(1).Gain(new JsonObject { ["ESSENCE1"] = 2, ["ESSENCE2"] = 3 }));
        var convertedEssences = new List<string>();
        for (var remainingCount = 6; remainingCount > 0; remainingCount--)
        {
            // At most three chests are filled, so the expected counts are 3, 3, 3, 3, 2 and 1 as
            // the essences run out.
            WaitFor(() =>
                City.GetAlchemyData().Count == Math.Min(remainingCount, 3) && !GlobalManager.requestMgr.isBusy);
            Assert.True(Player.GetGuideController().IsNeedHandle("alchemy"));
            var (chest, essence) = City.GetAlchemyData().SubTrees().First();
            convertedEssences.Add(essence.GetString("id"));
            City.DelAlchemy(int.Parse(chest), () => City.GetAlchemyView(null));
            // Lets the removal get under way. While more than three remain, the count is 3 before
            // and after, so the next wait could otherwise pass on old data.
            Host.Run(0.1f);
        }
        Assert.Equal((3, 3),
            (convertedEssences.Count(static id => id == "ESSENCE1"),
                convertedEssences.Count(static id => id == "ESSENCE2")));
    }

    /// <summary>
    /// Closes an earlier detail page first, so that the returned one belongs to this technology.
    /// The category is the position in the list, one less than the table's key: BUILDERS is at 2
    /// here and under 3 in kelda_technology.
    /// </summary>
    private XUI OpenTechnology(int category, string technology)
    {
        UIMgr.instance.CloseUI("TechnologyTechItemUI");
        UIInstituteTech.OpenForTask("20");
        Click(Screen("InstituteTechUI"), $"list/{category}");
        Click(Screen("TechnologyTechUI"), "list/" + technology);
        return Screen("TechnologyTechItemUI");
    }
}
