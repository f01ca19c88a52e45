/*
 * Tests the small components that compare costs with what the player owns, show the progress of
 * city jobs, or fill a resource header. AddPlayer supplies the game data as JSON, and Make builds
 * just the widgets a component looks up by name. Where a test changes the returned store
 * afterwards, the component must follow by itself.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using static Movra.Game.XResNeed;

namespace Movra.Game.Tests.Ui;

public class RequirementTests : WidgetTreeTest
{
    /// <summary>
    /// The player has 300 G and no entry for W, which counts as 0. NEED colours the required amount
    /// red or green, while the two-part formats colour the owned amount red when it falls short and
    /// leave it plain otherwise, as in 1,200/1,000.
    /// </summary>
    [Theory]
    [InlineData("G", 500, ResDisplayFormat.NEED, "[C83B3B]500[-]", "G")]
    [InlineData("G", 200, ResDisplayFormat.NEED, "[36A756]200[-]", "G")]
    [InlineData("W", 500, ResDisplayFormat.OWNER_NEED, "[C83B3B]0[-]/500", "W")]
    [InlineData("G", 500, ResDisplayFormat.NEED_OWNER, "500/[C83B3B]300[-]", "G")]
    [InlineData("wall_hp", 1000, ResDisplayFormat.OWNER_NEED, "1,200/1,000", "image_chengfang")]
    public void Requirements_are_shown_with_the_available_amount(string resource, int requiredAmount,
        ResDisplayFormat format,
        string text,
        string icon)
    {
        AddPlayer("""{"user_info":{"score":{"G":300}},"wall_data":{"wall_info":{"hp":1200}}}""");
        var requirement = MakeRequirement();
        requirement.SetNeedRes(resource, requiredAmount, format);
        Assert.Equal(("[636363]" + text, icon),
            (TextOf(requirement.Object, "value"), requirement.Object.Need("icon").Need<Sprite>().Image));
    }

    [Fact]
    public void A_requirement_follows_the_resource_that_it_showed_last()
    {
        var store = AddPlayer("""{"user_info":{"score":{"G":300,"W":5}}}""");
        var requirement = MakeRequirement();
        requirement.SetNeedRes("G", 500, ResDisplayFormat.OWNER_NEED);
        requirement.SetNeedRes("W", 10, ResDisplayFormat.OWNER_NEED);
        // No frame runs before the assert, so the label must change during SetInt. Still following
        // G would leave W at its old 5.
        store.SetInt("user_info.score.W", 12);
        Assert.Equal("[636363]12/10", TextOf(requirement.Object, "value"));
    }

    [Fact]
    public void A_price_is_red_while_it_cant_be_paid()
    {
        var store = AddPlayer("""{"money":100}""");
        var price =
            Make("""<widget><label name="value" color="00FF00" text=""/><XMoneyNeed/></widget>""").Need<XMoneyNeed>();
        price.SetMoneyCount(100);
        List<string> colors = [];
        // Owning exactly the price is enough. Going back to 100 shows that the label's own colour
        // returns after the red.
        foreach (var money in new[] { 100, 99, 100 })
        {
            store.SetInt("money", money);
            RunFrames();
            colors.Add(price.Object.NeedInChildren<Label>().Color.ToHex());
        }
        Assert.Equal(["00FF00", "FF0000", "00FF00"], colors);
    }

    [Fact]
    public void A_progress_bar_shows_the_jobs_of_the_city()
    {
        // Created before now is read, so the times in the player data and those the bar works with
        // come from the same clock.
        using var clock = new ManualClock();
        var now = TimeMgr.instance.GetTimeStamp();
        // The spaces between closing braces are needed: in a string that starts with two dollar
        // signs, two braces in a row would end an interpolation.
        AddPlayer($$"""
            {"maincity":{"queue":{"1":{"build_idu":"7","start_time":{{now - 250}},"time":{{now + 2}} } } },
             "wall_data":{"train_data":{"start_time":{{now - 40}},"end_time":{{now + 60}},"traps_list":{"t1":5,"t2":9} } } }
            """);
        var bar = Make("""
            <widget>
              <widget name="timeProgress"><progress width="200"/><XProgressSlideBar/></widget>
              <label name="name" text=""/>
              <label name="xcountDown" text=""><XCountdown/></label>
              <XTimeUpgressProgressBar/>
            </widget>
            """)
            .Need<XTimeUpgressProgressBar>();
        var cityController = GlobalManager.main_actor!.GetZubCityController();

        bar.SeTraptProgressInfo(cityController);
        // 40 of 100 seconds have passed, which gives 0.4.
        Assert.Equal(0.4f, bar.Object.NeedInChildren<ProgressBar>().Value, 0.02f);
        // The label shows the 9 of t2, not the total of 14.
        Assert.EndsWith(": 9", TextOf(bar.Object, "name"));

        bar.SetBuildingProgressInfo(cityController, "7", "3");
        Assert.Equal("00:02", TextOf(bar.Object, "xcountDown"));
        // The bar of a construction empties, while the bar of the traps fills.
        Assert.Equal(0.01f, bar.Object.NeedInChildren<ProgressBar>().Value, 0.02f);
        // The queue has no job for building 8, so the whole bar hides.
        bar.SetBuildingProgressInfo(cityController, "8", "3");
        Assert.False(bar.Object.ActiveSelf);
    }

    [Fact]
    public void A_header_shows_the_given_resources()
    {
        var item = """<sprite name="Item{0}"><label text=""/></sprite>""";
        var header =
            Make(
                $"<widget>{string.Concat(new[] { "1", "2", "3" }.Select(i => item.Replace("{0}", i)))}<XTopResInfo/></widget>")
                .Need<XTopResInfo>();
        header.SetResIcon("D", "G", null);
        header.SetResValue(5, 6, 7);
        // A negative amount leaves the label as it was, so Item1 keeps its 5, while 0 is a real
        // value and is written. Item3 stays hidden because its icon was null.
        header.SetResValue(-1, 0, -1);
        Assert.Equal(
            ("D", "5", "0", false),
            (header.Item1!.Need<Sprite>().Image, TextOf(header.Object, "Item1"), TextOf(header.Object, "Item2"),
                header.Item3!.ActiveSelf));
    }

    private XResNeed MakeRequirement() =>
        Make("""<widget><sprite name="icon"/><label name="value" text=""/><XResNeed/></widget>""").Need<XResNeed>();
}
