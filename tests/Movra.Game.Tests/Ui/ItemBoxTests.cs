using System.Text;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Tests.Web;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ItemBoxTests : WidgetTreeTest
{
    private const string Children = """
        <sprite name="Icon"/>
        <sprite name="Border" active="false"/>
        <sprite name="TopLeftImg" active="false"/>
        <sprite name="TopRightImg" active="false"/>
        <widget name="Text">
          <label name="Lbl"/>
          <label name="TLLbl"/>
          <label name="TMLbl"/>
        </widget>
        <sprite name="selected" active="false"/>
        <widget name="DiscountSp" active="false"><label name="DiscountLab"/></widget>
        """;

    public static TheoryData<Action<XItemBoxBase>, string> Contents => new()
    {
        { box => SetItem(box, "ring"), "image_80_lan Icon:i-301 Lbl:5" },
        { box => SetItem(box, "unknown"), "image_80_hui Icon:COMMONITEM Lbl:5" },
        { box => SetItem(box, "helmet"), "image_80_lan Icon:i-301 Lbl:5" },
        { box => SetItem(box, "idle"), "image_80_zi Icon:i-301 Lbl:5 TMLbl:2word_hour" },
        { box => SetItem(box, "stone"), "image_80_hong Icon:i-301 TopLeftImg:xiaohunshi Lbl:5" },
        { box => SetItem(box, "sold"), "image_80_hui Icon:i-301 Lbl:5 DiscountLab:20%" },
        { box => box.SetExp(70, "EXP"), "image_80_hui Icon:EXP Lbl:70" },
        { box => box.SetSuitPart("ring", 3, 1), "image_80_lan Icon:i-301 Lbl:[C83B3B]1[-]/3" },
        { box => box.SetSuitPart("ring", 3, 3), "image_80_lan Icon:i-301 Lbl:3/3" },
        { box => box.SetHeroSkill(JsonTree.Create("icon", "EXP"), 0, false), "image_80_hui Icon:EXP grey" },
        { box => box.SetHeroSkill(JsonTree.Create("icon", "EXP"), 4, false), "image_80_hui Icon:EXP Lbl:4" },
        { box => box.SetHero(JsonTree.Create("id", "7", "grade", 9, "lv", 12)),
            "hero_quality_border_6 Icon:hero_1 TLLbl:Lv.12" },
        { box => box.SetHero(JsonTree.Create("id", "7")), "hero_quality_border_0 Icon:hero_1" },
    };

    [Theory]
    [MemberData(nameof(Contents))]
    public void A_refilled_box_shows_nothing_of_its_old_content(Action<XItemBoxBase> fill, string expected)
    {
        var box = MakeBox();
        SetItem(box, "idle");
        SetItem(box, "stone");
        fill(box);
        Assert.Equal(expected, Describe(box));
    }

    [Fact]
    public void Setting_the_same_item_and_count_changes_nothing()
    {
        var box = MakeBox();
        box.SetItem("ring", 5);
        box.SetListener(JsonTree.Empty, _ => { });
        var listener = box.Object.Need<EventListener>();
        box.SetItem("ring", 5);
        Assert.NotNull(listener.Click);
        box.showTip = false;
        box.SetItem("ring", 6);
        Assert.Equal((null, 6), (listener.Click, box.Count));
    }

    [Fact]
    public void Only_the_last_clicked_box_is_selected()
    {
        var (a, b) = (MakeBox(), MakeBox());
        var clickedIds = "";
        a.SetListener(JsonTree.Create("id", "a"), parameters => clickedIds += parameters.GetString("id"));
        b.SetListener(JsonTree.Create("id", "b"), parameters => clickedIds += parameters.GetString("id"));
        b.Object.SetActive(false);
        Click(a.Object);
        b.Object.SetActive(true);
        // Waits, so that the clicks don't count as a double click.
        RunFrames(30);
        Click(b.Object);
        Assert.Equal(("ab", b, false, true), (clickedIds, XZubViewBox.s_current, IsSelected(a), IsSelected(b)));

        b.Object.SetActive(false);
        Assert.Null(XZubViewBox.s_current);
        b.Object.SetActive(true);
        b.Clear();
        Assert.Equal((null, false), (XZubViewBox.s_current, IsSelected(b)));

        static bool IsSelected(XZubViewBox box) => box.Object.Need("selected").ActiveSelf;
    }

    [Theory]
    [InlineData(false, "PUZZLE")]
    [InlineData(true, "i-301")]
    public void A_downloaded_icon_appears_unless_the_box_was_refilled(bool isRefilled, string expected)
    {
        var bundle = Archive.Zip(
            ("atlases/ThemeAtlas.png", new Bitmap(1, 1).ToPng()),
            ("atlases/ThemeAtlas.json",
                Encoding.UTF8.GetBytes("""{"texture":"atlases/ThemeAtlas","sprites":{"PUZZLE":{"w":9,"h":9}}}""")));
        using var server = new TestServer { Reply = _ => TestServer.Ok(Encoding.Latin1.GetString(bundle)) };
        ResourceManager.SetCurrentServerConfig(JsonTree.Create("down_url", $"http://{server.Address}"));
        ResourceManager.ApplyManifest(JsonTree.Parse("""
            {"index":{"ThemeAtlas":"theme"},"bundles":{"theme":{"file":"theme.bundle","hash":"01","size":5}}}
            """)!);
        AddPlayer();
        var box = MakeBox();
        var icon = box.Object.Need("Icon").Need<Sprite>();

        box.SetItem("PUZZLE", 1);
        Assert.Equal("COMMONITEM", icon.Image);
        if (isRefilled)
            box.SetItem("ring", 1);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            RunFrames();
            return AssetBundleManager.instance.GetAssetBundle("theme") is { isLoadOver: true };
        }, 5000));
        RunFrames(5);
        Assert.Equal(expected, icon.Image);
    }

    [Fact]
    public void The_second_style_of_box_has_its_frame_on_a_child_and_keeps_a_click_handler()
    {
        AddItems();
        var boxObject = Make($"""
            <button image="x" width="80" height="80">
              <sprite name="bg"/>
              {Children}
              <XZubViewBox2 showCount="true"/>
            </button>
            """);
        var box = boxObject.Need<XZubViewBox2>();
        box.SetItem("stone", 2);
        Assert.Equal("x bg:image_80_hong Icon:i-301 TopLeftImg:hero_stone Lbl:2", Describe(box));
        var listener = boxObject.Need<EventListener>();
        Assert.NotNull(listener.Click);
        box.SetHero(JsonTree.Create("id", "7"));
        Assert.Null(listener.Click);
        box.SetListener(JsonTree.Empty, _ => { });
        box.SetHero(JsonTree.Create("id", "7"));
        Assert.NotNull(listener.Click);
        var border = box.border!.Need<Sprite>();
        Assert.Equal("hero_quality_border_0", border.Image);
        box.SetItem("ring", 1);
        Assert.Equal("", border.Image);
    }

    [Fact]
    public void A_hero_box_shows_talent_and_rank_until_it_is_refilled()
    {
        Files.Add("config/hero_military_quality.json", """{"8":{"quality":3,"quality_lv":2}}""");
        var box = Make("""<heroitem showTalent="true"/>""").Need<XZubViewBox>();
        box.SetHero(JsonTree.Create("icon", "hero_1", "quality", 2, "lv", 5, "hero_type", 1));
        box.SetHeroMilitary(8);
        Assert.Equal(
            "military_3_border Border:hero_quality_border_2 TLLbl:Lv.5 talent:icon_liliang level:Lv.5 bg:military_3_bg lv:military_lv_2",
            Describe(box));
        Assert.All(Describe(box).Split(' ').Select(entry => entry.Split(':')[^1]).Where(name => name.Contains('_')),
            sprite => Assert.True(XStyleMgr.instance.CheckSpriteName(sprite), sprite));
        box.SetExp(1, "EXP");
        Assert.Equal("image_80_hui Border:null", Describe(box));
    }

    private static void SetItem(XItemBoxBase box, string id) => ((XZubViewBox)box).SetItem(id, 5);

    private XZubViewBox MakeBox()
    {
        AddItems();
        return Make($"""
            <button image="x" width="80" height="80">
              {Children}
              <XZubViewBox showCount="true" showDiscount="true"/>
            </button>
            """).Need<XZubViewBox>();
    }

    private void AddItems()
    {
        Files.Add("config/hero.json", """{"7":{"icon":"hero_1"}}""");
        Files.Add("config/item_sell.json", """{"sold":{"ac_item_dis":0.2}}""");
        Files.Add("config/item.json", """
            {"ring":{"id":"ring","iconName":"i-301","quality":3},"unknown":{"id":"unknown","iconName":"no_such_sprite"},
             "PUZZLE":{"id":"PUZZLE","iconName":"PUZZLE"},
             "helmet":{"id":"helmet","iconName":"i-301","quality":4,"type":3},
             "idle":{"id":"idle","iconName":"i-301","quality":4,"type":306,"item_time":7200},
             "stone":{"id":"stone","iconName":"i-301","quality":6,"type":2},"sold":{"id":"sold","iconName":"i-301"}}
            """);
    }

    /// <summary>Returns the sprite of the box's frame, and the sprites and texts of its visible children.</summary>
    private static string Describe(XItemBoxBase box) =>
        box.Object.Need<Sprite>().Image + string.Concat(DescribeChildren(box));
}
