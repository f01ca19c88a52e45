/*
 * Checks what an XViewBox displays for items, rewards, heroes and skills, and how star widgets
 * fill and animate. The main test dirties a box with other content, applies one entry of Contents
 * and compares the text from Describe with the expected one. Leftovers therefore show up as extra
 * words. The star tests build their own templates and look at the individual star objects.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ViewBoxTests : WidgetTreeTest
{
    /// <summary>
    /// Pairs a way to fill the box with the text that Describe must then return. A needed amount of
    /// 5 with 2 owned reads "2/5" with the 2 in colour, while an amount of -1 shows no text. An
    /// item count of 0 is not shown either.
    /// </summary>
    public static TheoryData<Action<XViewBox>, string> Contents => new()
    {
        { box => box.SetItem("ring", 5), "Icon:i-301 Border:item_frame_blue RbLbl:5" },
        { box => box.SetItem("plain", 0), "Icon:i-301" },
        { box => box.SetItem("speedup", 2), "bg:image_80_huang Icon:i-301 RbLbl:2" },
        { box => box.SetItem("shard", 2),
            "bg:fragment_bg Icon:i-301 Border:fragment_frame_blue LtImg:Icon_Fragment RbLbl:2" },
        { box => { box.SetItem("shard", 2); box.SetGray(true); },
            "bg:fragment_bg Icon:i-301 grey Border:fragment_frame_gray LtImg:Icon_Fragment RbLbl:2" },
        { box => box.SetItem("clue", 1), "Icon:i-301 Border:skill_quality_purple RbLbl:1 TopLbl:s_finding" },
        { box => box.SetReward(JsonTree.Create("diamond", 3, "exp", 4)), "Icon:i-301 Border:item_frame_orange" },
        { box => box.SetReward(JsonTree.Create("icon", "honor", "wood", 4)), "Icon:honor Border:item_frame_orange" },
        { box => box.SetReward(new JsonTree()), "Icon:MainUI_Icon_Email Border:item_frame_orange" },
        { box => box.SetReward(JsonTree.Parse("""{"item_list":["ring"],"exp":5}""")!),
            "Icon:i-301 Border:item_frame_blue RbLbl:1" },
        { box => box.SetSuitPartItem("ring", 5, JsonTree.Create("ring", 2)),
            "Icon:i-301 Border:item_frame_blue RbLbl:[C83B3B]2[-]/5" },
        { box => box.SetSuitPartItem("ring", -1, JsonTree.Create("ring", 2)), "Icon:i-301 Border:item_frame_blue" },
        { box => box.SetHero(JsonTree.Create("icon", "hero_1", "level", 7)),
            "bg:hero_quality_white_1 Icon:hero_1 Border:hero_quality_white_1 RbLbl:7" },
        { box => box.SetHeroCircle(JsonTree.Create("icon", "hero_1", "quality", 9)),
            "Icon:hero_1 Border:hero_circle_quality_qianzise" },
        { box => box.SetUnknownHero(), "bg:hero_quality_white_1 Icon:Tip_Icon_New_Hero" },
        { box => box.SetSkillIcon("no such skill"), "" },
    };

    [Theory]
    [MemberData(nameof(Contents))]
    public void A_refilled_box_shows_nothing_of_its_old_content(Action<XViewBox> fill, string expected)
    {
        // The quality picks the colour of the frame and the type picks its family: quality 3 gives
        // item_frame_blue for the ring but fragment_frame_blue for the shard of type 8. The row
        // "plain" has no quality and so gets no frame.
        Files.Add("config/item.json", """
            {"ring":{"id":"ring","icon":"i-301","iconName":"i-301","quality":3},"plain":{"icon":"i-301"},
             "speedup":{"iconName":"i-301","quality":5},
             "shard":{"icon":"i-301","quality":3,"type":8},"clue":{"icon":"i-301","quality":6,"type":6}}
            """);
        var box = MakeBox();
        // These calls set a background, a corner image, a lock and a top label between them, so
        // that a fill which forgets to clear one of them fails.
        box.SetItem("shard", 3);
        box.SetLock(true);
        box.SetItem("clue", 3);
        fill(box);
        Assert.Equal(expected, Describe(box));

        // With this flag Clear must leave the texts alone.
        box.clear_flag = XViewBox.CLEAR_FLAG.SKIP_TEXT;
        box.SetRbText("kept");
        box.Clear();
        Assert.Contains("RbLbl:kept", Describe(box));
    }

    [Fact]
    public void A_click_handler_survives_new_content_until_a_tip_replaces_it()
    {
        var (box, clicks) = (MakeBox(), 0);
        box.SetListener(JsonTree.Create("n", 1), parameters => clicks += parameters.GetInt("n"));
        box.SetItem(JsonTree.Create("icon", "i-301"));
        Click(box.Object);
        Assert.Equal(1, clicks);
        // Skill content brings its own tip on click, which takes the place of the listener, so the
        // count stays at 1.
        box.SetSkillItem(JsonTree.Create("icon", "i-301"));
        Click(box.Object);
        Assert.Equal(1, clicks);
    }

    /// <summary>
    /// Five levels fill one colour. Level 7 is a full white set plus 2, so it shows 2 green stars;
    /// level 5 is still five white ones and not zero green, and level 30 fills the sixth colour,
    /// red.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "white")]
    [InlineData(5, 5, "white")]
    [InlineData(7, 2, "green")]
    [InlineData(30, 5, "red")]
    public void Enchanted_equipment_has_five_stars_of_each_colour(int level, int stars, string colour)
    {
        var box = Make("""
            <button image="x" width="80" height="80">
              <XViewBox/>
              <widget name="star" active="false">
                <XStar/>
                <sprite name="star"/>
                <sprite name="star_slot"/>
              </widget>
              <widget name="StarLevel">
                <XStarLevel m_starTemplate="../star" m_maxStarCount="5" m_reverseOrder="true"/>
              </widget>
            </button>
            """).Need<XViewBox>();
        box.SetSoulEquipEnchantLevel(level);
        RunFrames();
        var starSprites = box.starLevel!.Children.Select(star => star.Need("star").Need<Sprite>()).ToList();
        // The stars fill from the end because of m_reverseOrder: level 7 reads "...**".
        Assert.Equal(new string('.', 5 - stars) + new string('*', stars),
            string.Concat(starSprites.Select(star => star.Enabled ? '*' : '.')));
        // Stars that are switched off must carry the current colour too.
        Assert.All(starSprites, star => Assert.Equal("enchant_level_" + colour, star.Image));
    }

    [Fact]
    public void Stars_pop_up_one_after_another()
    {
        var stars = Make("""<stars count="3"/>""").NeedInChildren<XStarLevel>();
        // The template is made for three stars, so the fourth has to be added.
        stars.SetStarLevel(4, "1");
        Assert.Equal("", ReadVisibleStars());
        Host.Run(0.05f);
        Assert.Equal("0", ReadVisibleStars());
        // A star appears enlarged and shrinks to its normal scale of 1.
        Assert.InRange(stars.Object.Children[0].Transform.LocalScale.X, 1.5f, 4);
        Host.Run(0.8f);
        Assert.Equal("012", ReadVisibleStars());
        Host.Run(1);
        Assert.Equal("0123", ReadVisibleStars());
        Assert.All(stars.Object.Children, star => Assert.Equal(1, star.Transform.LocalScale.X));
        stars.SetStarLevel(4, "1");
        stars.SetStarLevel(1, "1");
        Host.Run(0.5f);
        Assert.Equal("0123", ReadVisibleStars());

        // Reads which star objects are active, not whether their sprites are enabled, so all four
        // are still listed after the level drops to 1.
        string ReadVisibleStars() =>
            string.Concat(stars.Object.Children.Where(star => star.ActiveSelf).Select(star => star.Name));
    }

    /// <summary>
    /// The image "own" marks an untouched background; Describe leaves it out and reports any other.
    /// </summary>
    private XViewBox MakeBox() => Make("""
        <button image="own" width="80" height="80">
          <XViewBox showCount="true"/>
          <sprite name="Icon"/>
          <sprite name="Border"/>
          <sprite name="FrontImg" active="false"/>
          <widget name="Img"><sprite name="LtImg" active="false"/></widget>
          <widget name="Text"><label name="RbLbl"/><label name="TopLbl"/></widget>
        </button>
        """).Need<XViewBox>();

    /// <summary>Returns the sprites and texts that the box shows, each after the name of its widget.</summary>
    private static string Describe(XViewBox box)
    {
        var background = box.Object.Need<Sprite>().Image is var bg and not "own" ? $" bg:{bg}" : "";
        return string.Concat(background, string.Concat(DescribeChildren(box))).Trim();
    }
}
