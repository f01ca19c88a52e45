using System.Text.Json.Nodes;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.City;

public sealed class ResearchScreenTests() : PlayerTest("""
    {"maincity":{"building_list":{"1":{"build_lv":12},"20":{"build_id":"B19","build_idu":"20","build_lv":12,"start_time":0}}},
     "user_info":{"score":{"D":90000,"W":900000,"S":900000,"R":100}},"techView":{"tech":{"BUILDERS":3,"SCHOLARS":2}},"genius_point":6}
    """)
{
    private ZubCityController City => Player.GetZubCityController();

    private float ResearchSpeed => Player.GetZubBuffController().GetTotalBuffValue(BuffKeys.SPD_TECHNOLOGY);

    [Fact]
    public void A_study_has_the_shown_price_and_duration_and_its_effect_shortens_the_next()
    {
        var (before, power) = (ResearchSpeed, Store.GetInt("lord.sword"));

        // The player has too little food. So the client doesn't request the normal study, and the price in diamonds
        // includes the missing food.
        var screen = OpenTechnology(category: 1, "FARMING");
        Click(screen, "UpgradeBtn");
        Assert.True(screen.xSubObject("list/0/red").ActiveSelf);
        var prices = StudyAtOnce(screen) + StudyAtOnce(OpenTechnology(category: 2, "SCHOLARS"));
        Assert.Equal((90000 - prices, 0), (Owned("D"), Owned("R")));
        Assert.True(Store.GetInt("lord.sword") > power);

        Click(OpenTechnology(category: 2, "BUILDERS"), "UpgradeBtn");
        WaitFor(() => !IsOpen("InstituteTechUI"));

        var study = Request("IndexAction.run").res.GetSubJsonTree("maincity.building_list.20")!;
        var seconds = (int)Math.Round(
            ConfigManager.Table("kelda_technology").GetInt("3.BUILDERS.4.need_time") / (1.02 + before));
        Assert.Equal(XCountdown.GetTimeString(XCountdown.GetModeBySeconds(seconds), seconds, "", ""),
            screen.xLabel("RealTime").Text);
        Assert.InRange(study.GetInt("end_time") - TimeMgr.instance.GetTimeStamp(), seconds - 60, seconds + 2);

        int StudyAtOnce(XUI item)
        {
            var price = int.Parse(item.xLabel("diamond_value").Text);
            Click(item, "SpeedDiamondBtn");
            AgreeToPrice();
            Screen("TechnologyTechItemUI");
            return price;
        }
    }

    [Fact]
    public void Diamonds_are_not_offered_where_they_cannot_help_and_the_marked_condition_leads_on()
    {
        // The missing food isn't marked, because diamonds could replace it.
        var screen = OpenTechnology(category: 1, "MASONRY");
        Click(screen, "SpeedDiamondBtn");
        var marked = screen.xSubObject("list").GetSubObjects().Single(
            static row => row.ActiveSelf && row.FindSubObject("red") is { ActiveSelf: true });
        Assert.False(IsOpen("MessageBox"));
        Click(marked.Need("AddResBtn"));
        WaitFor(() => Screen("TechnologyTechItemUI").xLabel("techName").Text == TechRules.NameOf("FARMING"));
    }

    [Fact]
    public void A_long_study_can_be_finished_for_diamonds_and_a_short_one_for_free()
    {
        City.StudyTech(3, "BUILDERS", "20", null);
        WaitFor(() => City.TechOnUpgrade("BUILDERS"));
        UIInstituteTech.OpenForTask("20");
        Click(Screen("InstituteTechUI"), "btn_help");
        Click(Screen("StrongestUnionJoinUI"), "Close");
        UIInstituteTech.OpenForTask("20");
        Click(Screen("InstituteTechUI"), "btn_diamond");
        WaitFor(() => !IsOpen("InstituteTechUI"));
        Assert.False(City.TechOnUpgrade("BUILDERS"));

        Items.UseItems("RES_R1", 1, _ => City.StudyTech(2, "FARMING", "20", null));
        WaitFor(() => City.TechOnUpgrade("FARMING"));
        UIInstituteTech.OpenForTask("20");
        Click(Screen("InstituteTechUI"), "FreeTechBtn");
        WaitFor(() => !City.TechOnUpgrade("FARMING"));
    }

    [Fact]
    public void Talents_are_learnt_in_order_as_far_as_the_points_go_and_become_buffs()
    {
        var before = ResearchSpeed;
        UILordTech.Show("");
        var points = int.Parse(Screen("LordTechUI").xLabel("GeniusPointNum").Text);
        Assert.NotEqual("ok", Request("LordAction.studyGenius", "type", "2", "genius_id", "G_RESEARCH").error);

        Click(Screen("LordTechUI"), "list/G_RESEARCH");
        Click(Screen("UpgradeTechUI"), "UnLockBtn");
        Click(Screen("UpgradeTechUI"), "UpgradeBtn");
        Click(Screen("UpgradeTechUI"), "FullLevelBtn");
        WaitFor(() => !IsOpen("UpgradeTechUI"));

        var learnt = points - 3;
        Assert.Equal((3, learnt, "0"),
            (Store.GetInt("genius.G_BUILD"), Store.GetInt("genius.G_RESEARCH"),
                Screen("LordTechUI").xLabel("GeniusPointNum").Text));
        Assert.Equal(before + learnt * 0.02f, ResearchSpeed, 4);

        Player.Need<LordGeniusController>().ResetLordGenius("2", null);
        WaitFor(() => Store.GetInt("genius_point") == points);
        Assert.Equal(before, ResearchSpeed, 4);

        InTransaction(static tx => tx.PlayerOf(1).AddLordExp(100_000));
        WaitFor(() => int.Parse(Screen("LordTechUI").xLabel("GeniusPointNum").Text) > points);
    }

    [Theory]
    [InlineData("kelda_technology", "effect")]
    [InlineData("kelda_genius", "buff_effect")]
    public void Every_technology_and_talent_can_be_finished_and_gives_known_buffs(string table, string column)
    {
        foreach (var tree in ConfigManager.Table(table).Values.Cast<JsonTree>())
        {
            Assert.Equal(tree.Count, tree.Values.Cast<JsonTree>().DistinctBy(rows => rows.GetJson("0.pos")).Count());
            foreach (var rows in tree.Values.Cast<JsonTree>())
            {
                var last = rows.GetSubJsonTree($"{rows.Count - 1}")!;
                Assert.InRange(last.GetInt("up_need_buildlv"), 0, 30);
                Assert.All(last.GetSubJsonTree(column)!.Keys,
                    buff => Assert.NotNull(ConfigManager.GetConfig("kelda_buff_type", buff)));
                Assert.All(last.GetSubJsonTree("need_tech")?.Keys ?? [], requirement => Assert.True(
                    tree.GetInt($"{requirement}.{last.GetInt("need_tech." + requirement)}.pos.y",
                        int.MaxValue) < last.GetInt("pos.y"), requirement));
            }
        }
    }

    [Fact]
    public void The_overview_shows_a_raised_shield_as_running_until_war_ends_it_and_an_expired_item_as_over()
    {
        // Waits, because the peace shield can't be requested in the first seconds of a game.
        Host.Run(3);
        UICastleBuildingIncrease.Show(-1);
        Click(Screen("CastleBuildingIncreaseUI"), "Increase888/IncreaseList/0/UseBtn");

        WaitFor(() => Screen("CastleBuildingIncreaseUI").xSubObject("Increase888").Need("ProgressBar").ActiveSelf);
        InTransaction(static tx => tx.PlayerOf(1).MakeWar());
        WaitFor(() => !Screen("CastleBuildingIncreaseUI").xSubObject("Increase888").Need("ProgressBar").ActiveSelf);
        Assert.True(Screen("CastleBuildingIncreaseUI").xSubObject("Increase888").Need("Cd").ActiveSelf);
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

        Assert.InRange(Screen("AlchemyUI").xSubObject("slots/1").GetWidget<XCountdown>("countdown").remainingSeconds,
            7000, 7200);
    }

    [Fact]
    public void New_essences_appear_at_once_or_as_soon_as_a_chest_is_free()
    {
        InTransaction(static tx => tx.PlayerOf(1).Gain(new JsonObject { ["ESSENCE1"] = 2, ["ESSENCE2"] = 3 }));
        var convertedEssences = new List<string>();
        for (var left = 6; left > 0; left--)
        {
            WaitFor(() => City.GetAlchemyData().Count == Math.Min(left, 3) && !GlobalManager.requestMgr.isBusy);
            Assert.True(Player.GetGuideController().IsNeedHandle("alchemy"));
            var (chest, slot) = City.GetAlchemyData().SubTrees().First();
            convertedEssences.Add(slot.GetString("id"));
            City.DelAlchemy(int.Parse(chest), () => City.GetAlchemyView(null));
            Host.Run(0.1f);
        }
        Assert.Equal((3, 3),
            (convertedEssences.Count(static id => id == "ESSENCE1"),
                convertedEssences.Count(static id => id == "ESSENCE2")));
    }

    private XUI OpenTechnology(int category, string tech)
    {
        UIMgr.instance.CloseUI("TechnologyTechItemUI");
        UIInstituteTech.OpenForTask("20");
        Click(Screen("InstituteTechUI"), $"list/{category}");
        Click(Screen("TechnologyTechUI"), "list/" + tech);
        return Screen("TechnologyTechItemUI");
    }
}
