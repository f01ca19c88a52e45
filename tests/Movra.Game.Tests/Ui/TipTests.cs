/*
 * Opens the TipUI window with different kinds of content and checks the texts, numbers and
 * position that it shows. A test first adds the config files and, where the tip needs one, a
 * player, because the tip reads both when it fills itself. ShowTip then opens the window, runs the
 * frames it needs and returns the panel named after the tip type. TextsOf turns that panel into
 * plain strings without colour tags, so expectations can be written as one line.
 */
using System.Text.RegularExpressions;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class TipTests : WidgetTreeTest
{
    [Fact]
    public void Tapping_an_item_shows_its_tip_until_the_next_tap()
    {
        Files.Add("config/item.json",
            """{"ring":{"id":"ring","iconName":"i-301","name":"The ring","describe":"Shines."}}""");
        var item = Make("""<item right="0" bottom="0"/>""");
        item.Need<XZubViewBox>().SetItem("ring", 5);
        Click(item);
        RunFrames(3);
        var panel = UIMgr.instance.GetUI("TipUI")!.Need("zubItem");
        Assert.True(panel.ActiveInHierarchy);
        Assert.Contains("Shines.", TextsOf(panel));
        // The tip must be above the item and must not extend beyond the window's right edge, where the item is.
        var (tipCorners, itemCorners) = (panel.Need<Widget>().WorldCorners, item.Need<Widget>().WorldCorners);
        // Corner 0 is the lower left and corner 2 the upper right. The 0.01 allows for rounding in
        // the layout.
        Assert.True(tipCorners[0].Y >= itemCorners[2].Y - 0.01f && tipCorners[2].X <= itemCorners[2].X + 0.01f);

        Click(item.Parent!);
        RunFrames();
        // Comparing with true by NotEqual accepts both a hidden window and one that no longer
        // exists.
        Assert.NotEqual(true, UIMgr.instance.GetUI("TipUI")?.ActiveSelf);
    }

    /// <summary>
    /// Localisation is not started here, so keys such as word_source appear as they are. The {0} in
    /// a description is filled from the effect for food (500) and from the count for the book (30).
    /// Ways to get an item follow the order of their entries, 7, 9, 8, and are not sorted. The
    /// helmet's defense of -5 gives no line, and neither does the sword's description.
    /// </summary>
    [Theory]
    [InlineData("food", "Food|word_source|Brings 500|bk_access|get_way_7|get_way_9|get_way_8")]
    [InlineData("exp", "Book|word_source|Teaches 30")]
    [InlineData("piece", "Shard|bk_access|word_BARRIERALL")]
    [InlineData("helmet", "Helmet|Lv_tips12|[lordeq_quality_3]|buff_name_0_attack  20")]
    [InlineData("sword", "Sword|euqip_quality_4|word_career:|hero_type_2|word_attribute|power  +7")]
    public void Each_type_of_item_shows_its_own_details(string id, string expected)
    {
        Files.Add("config/item.json", """
            {"food":{"id":"food","type":1,"name":"Food","describe":"Brings {0}","effect":{"food":500},"get_way_tips":{"0":7,"1":9,"2":8}},
             "exp":{"id":"exp","type":51,"name":"Book","describe":"Teaches {0}","count":30},
             "piece":{"id":"piece","type":4,"name":"Shard","get_way_tips":{"0":1,"1":2,"2":3}},
             "helmet":{"id":"helmet","type":5,"quality":3,"name":"Helmet","effect":{"need_lordlv":12}},
             "sword":{"id":"sword","type":3,"quality":4,"name":"Sword","describe":"Not told"}}
            """);
        Files.Add("config/kelda_eq_effect.json",
            """{"helmet":{"0":{"target_f":0,"effect":{"attack":20,"defense":-5}}}}""");
        Files.Add("config/hero_eq.json", """{"sword":{"0":{"hero_type":2,"cp":{"power":7}}}}""");
        CreatePlayer(new JsonTree());
        Assert.Equal(expected, string.Join('|', TextsOf(ShowTip("zubItem", ConfigManager.Row("item", id)))));
    }

    [Fact]
    public void Soul_stones_show_the_cost_of_the_last_star_and_the_legion_skills()
    {
        // The hero "ann" belongs to the stone "annS". Her grade 3 picks the star table, whose last
        // star and last step cost 80; the amount owned, 4, comes from the player's bag.
        Files.Add("config/item.json", """{"annS":{"id":"annS","type":2,"name":"Ann's stone"}}""");
        Files.Add("config/kuv_hero.json", """{"ann":{"grade":3,"sk11":"a","sk15":"b"}}""");
        Files.Add("config/hero_star.json",
            """{"3":{"1":{"1":{"stone_num":5}},"2":{"1":{"stone_num":10},"2":{"stone_num":80}}}}""");
        Files.Add("config/skill_legion.json", """
            {"a":{"skill_name":"Rage","desc_name":"Attack","effect":{"x":0.57}},
             "b":{"skill_name":"Calm","desc_name":"Losses","effect":{"x":-0.1}}}
            """);
        CreatePlayer(JsonTree.Parse("""{"bagView":{"item_list":{"annS":4}}}""")!);
        var panel = ShowTip("zubStoneItem", ConfigManager.Row("item", "annS"));
        Assert.EndsWith(": 4", TextOf(panel, "ItemNun"));
        Assert.Equal("80", TextOf(panel, "RequireNum"));
        // In binary floating point 0.57 * 100 falls just below 57, so cutting off the decimals
        // would show 56. Other texts on the panel are allowed.
        Assert.Superset(new HashSet<string> { "Attack +57%", "Losses -10%" }, TextsOf(panel).ToHashSet());
    }

    /// <summary>
    /// The effect is 10 + 2 * level, so level 1 gives 12 and level 2 gives 14. A hero of level 20
    /// at skill level 1 sees 12, the next value 14 and the hero level 30 that skill level 2 needs.
    /// At hero level 5 the skill's first requirement, 10, is unmet and is shown instead, unless the
    /// skill is unlocked by other means. Skill level 2 is the last in the table, so nothing follows
    /// it.
    /// </summary>
    [Theory]
    [InlineData(20, 1, true, "12 14 30")]
    [InlineData(20, 1, false, "12")]
    [InlineData(20, 2, true, "14")]
    [InlineData(5, 1, true, "12 10")]
    [InlineData(5, 0, true, "")]
    [InlineData(5, 1, true, "12 14 30", true)]
    public void A_hero_skill_shows_its_effect_and_the_requirement_of_the_next_level(int heroLevel, int level,
        bool showNext,
        string expected, bool isUnlockedByOther = false)
    {
        Files.Add("config/hero.json", """{"ann":{"type":"hero","sk2":"fire"}}""");
        Files.Add("config/hero_exp.json", """
            {"a":{"hero_lv":1},"b":{"hero_lv":10,"unlock_lv_sk2":1},"c":{"hero_lv":30,"unlock_lv_sk2":2}}
            """);
        Files.Add("config/skill.json", """{"fire":{"levelup_desc":"{dmg_burn}{other}"}}""");
        Files.Add("config/effect.json", """{"burn":{"base_value_added":10,"level_grow":2,"max_level":5}}""");
        CreatePlayer(
            JsonTree.Create("heroView", JsonTree.Create(
                "had", JsonTree.Create("1", JsonTree.Create("id", "ann", "lv", heroLevel)))));
        var panel = ShowTip("zubHeroSkill",
            JsonTree.Create("id", "fire", "name", "Fire", "level", level, "show_next_lv_desc", showNext,
                "unlocked", isUnlockedByOther));
        // Colour tags must go before the search, since their hexadecimal digits would be read as
        // numbers.
        var numbers = string.Join(' ', Regex.Matches(RemoveColorTags(TextOf(panel, "label_effect")), @"\d+"));
        Assert.Equal(expected, numbers);
    }

    /// <summary>
    /// The class [^_]+ rejects an untranslated key, because keys contain underscores. A fraction is
    /// shown as a percentage with two decimals, so 0.25 becomes +25.00%.
    /// </summary>
    [Theory]
    [InlineData("hallow", """{"id":"HALLOWS_1"}""", @"^Wind sandals\|.+ \+15.00%\n\nSpecial effect\nLets you move your city")]
    [InlineData("effect", """{"txt":"Worn","effect":{"10_spd_build":0.25}}""", @"^Worn\|[^_]+\|\+25.00%$")]
    [InlineData("effect", """{"txt":"Worn"}""", "^Worn$")]
    [InlineData("zubLordSkill", """{"name":"word_ok","describe":"word_cancel","icon":"skill_heal"}""", @"^OK\|Cancel$")]
    public void Other_tips_show_a_name_and_effects(string tipType, string content, string pattern)
    {
        LocalizationMgr.instance.Start();
        Assert.Matches(pattern, string.Join('|', TextsOf(ShowTip(tipType, JsonTree.Parse(content)!))));
    }

    [Fact]
    public void An_unknown_item_closes_the_window()
    {
        ShowTip("zubItem", JsonTree.Create("id", "gone"));
        Assert.NotEqual(true, UIMgr.instance.GetUI("TipUI")?.ActiveSelf);
    }

    private SceneObject ShowTip(string tipType, JsonTree content)
    {
        UIMgr.instance.ShowUI("TipUI",
            JsonTree.Create("pos_object", GlobalManager.uiRoot, "type", tipType, "object", content));
        // The window is fetched before the frames run, because a tip without a valid item closes
        // itself during them and a later lookup might find nothing.
        var screen = UIMgr.instance.GetUI("TipUI")!;
        RunFrames(2);
        return screen.Need(tipType);
    }

    private static IEnumerable<string> TextsOf(SceneObject panel) =>
        panel.GetComponentsInChildren<Label>(false).Select(label => RemoveColorTags(label.Text).Trim())
            .Where(text => text.Length > 0);

    /// <summary>
    /// Removes only six upper-case hexadecimal digits or a dash in brackets: "[C83B3B]2[-]" becomes
    /// "2", while "[lordeq_quality_3]" stays.
    /// </summary>
    private static string RemoveColorTags(string text) => Regex.Replace(text, @"\[([0-9A-F]{6}|-)\]", "");
}
