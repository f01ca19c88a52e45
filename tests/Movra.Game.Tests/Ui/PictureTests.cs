using Movra.Engine.Assets;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Tests pictures, backgrounds, sprite animations, player names, fireworks, moving hints and emoji.</summary>
public class PictureTests : WidgetTreeTest
{
    [Theory]
    [InlineData(160, 90, 640, 1024, "1820x1024")]
    [InlineData(160, 90, 1280, 640, "2048x1152")]
    [InlineData(50, 100, 640, 1024, "640x1280")]
    public void Pictures_cover_the_window_undistorted(int width, int height, int windowWidth, int windowHeight,
        string size)
    {
        var picture = Make("<object><AutoFillScreenTexture/></object>").Need<AutoFillScreenTexture>();
        picture.SetTexture(new Texture(new Bitmap(width, height)));
        Host.Application.SetScreenSize(windowWidth, windowHeight);
        Assert.Equal(size, $"{picture.Width}x{picture.Height}");
    }

    [Fact]
    public void Tall_windows_have_their_own_picture()
    {
        Files.Add("art/logo.png", new Bitmap(160, 90).ToPng());
        Files.Add("art/logo_pad.png", new Bitmap(90, 160).ToPng());
        var picture =
            Make("""<object><AutoFillScreenTexture texture="art/logo"/></object>""").Need<AutoFillScreenTexture>();
        Assert.Equal(("art/logo_pad", "640x1024"), (picture.Texture!.Name, $"{picture.Width}x{picture.Height}"));
    }

    [Fact]
    public void Backgrounds_reach_beyond_their_parents()
    {
        var root = Make("""
            <widget width="300" height="200">
              <sprite name="a"><XFixedButtomCloseGroupBgHeight/></sprite>
              <sprite name="b"><XFixedFrameBgHeight/></sprite>
              <sprite name="c"><XFixedTitleBgHeight/></sprite>
              <sprite name="d" width="320" height="50"><XFixedWidth/></sprite>
              <sprite name="e" width="700" height="50"><XFixedWidth/></sprite>
            </widget>
            """);
        Assert.Equal(["300x300 -50", "302x400 0", "300x300 50", "640x100 0", "700x50 0"], "abcde".Select(name =>
        {
            var widget = root.Need($"{name}").Need<Widget>();
            return $"{widget.Width}x{widget.Height} {widget.Transform.LocalPosition.Y}";
        }));
    }

    [Theory]
    [InlineData(-1, 1, true, "1 2 3 4 1 2 3 4 1")]
    [InlineData(2, 2, true, "1 2 3 2 3 2 3 2 3")]
    [InlineData(-1, 1, false, "1 2 3 4 end")]
    public void Sprite_animations_report_each_frame(int frameCount, int startIndex, bool loop, string expected)
    {
        string[] names = ["run_1", "run_2", "run_3", "run_4", "walk_1"];
        Files.Add("atlases/index.json",
            $$"""{ {{string.Join(',', names.Select(name => $"\"{name}\":\"atlases/test\""))}} }""");
        Files.Add("atlases/test.png", new Bitmap(1, 1).ToPng());
        Files.Add("atlases/test.json", $$"""
            {"texture":"atlases/test","sprites":{ {{string.Join(',', names.Select(name => $$"""  "{{name}}":{"w":9,"h":9} """))}} } }
            """);
        var animation = Make("""
            <sprite image="run_1">
              <UISpriteAnimationEx prefix="run" framesPerSecond="10" isPlaying="false"/>
            </sprite>
            """).Need<UISpriteAnimationEx>();
        (animation.frameCount, animation.startIndex, animation.Loop) = (frameCount, startIndex, loop);
        List<string> calls = [];
        animation.SetListener(null, (frame, _) => calls.Add($"{frame}"));
        animation.endCb = () => calls.Add("end");
        animation.Play();
        Host.Run(0.95f);
        Assert.Equal(expected, string.Join(' ', calls));
        Assert.Equal("run_" + calls.Last(call => call != "end"), animation.Object.Need<Sprite>().Image);
    }

    [Fact]
    public void Player_names_can_include_kingdom_alliance_and_level()
    {
        AddPlayer("""{"lord":{"name":"Wulf","lv":12,"gshortname":"ABC"}}""");
        var playerName = Make("""
            <widget>
              <sprite name="flag"/>
              <label name="name" text=""/>
              <XPlayerName/>
            </widget>
            """).Need<XPlayerName>();
        playerName.SetName("Ranger", gs_name: "ABC", gs_name_bbc: "[FFE5C4]", k: 12, k_bbc: "[FFFFFF]", lv: 30,
            lv_bbc: "[6CD14F]");
        Assert.Equal("[FFFFFF]#12[-][[FFE5C4]ABC[-]]Ranger[-] [6CD14F]Lv.30[-]", TextOf(playerName.Object, "name"));
        playerName.SetName("[FF0000]x", "");
        Assert.Equal("[FF0000]x", Markup.Strip(TextOf(playerName.Object, "name")).Replace("\u2060", ""));
        playerName.SetSelfName(lv: true);
        Assert.Equal("Wulf[-] Lv.12[-]", TextOf(playerName.Object, "name"));
        Assert.False(playerName.m_show_flag);
        playerName.ShowFlag("cn");
        Assert.Equal((true, "flag_cn"), (playerName.m_show_flag, playerName.Object.NeedInChildren<Sprite>().Image));
    }

    [Fact]
    public void Fireworks_start_one_by_one_and_burn_out()
    {
        var fireworks = Make("""
            <widget width="300" height="200">
              <XFireworks m_spriteAniDataList="firework_gold_; firework_red_ 2"/>
            </widget>
            """).Need<XFireworks>();
        fireworks.Play();
        Assert.Equal(0, CountBurning());
        Host.Run(1);
        Assert.InRange(CountBurning(), 0, 9);
        Host.Run(3.5f);
        Assert.Equal(10, CountBurning());
        Assert.All(fireworks.Object.GetComponentsInChildren<Sprite>(),
            sprite => Assert.EndsWith("_8", sprite.ResolvedSprite!.Name));
        fireworks.Play();
        Host.Run(9);
        Assert.Equal((0, 10), (CountBurning(), fireworks.Object.ChildCount));

        int CountBurning() => fireworks.Object.Children.Count(child => child.ActiveSelf);
    }

    [Fact]
    public void Hints_move_back_and_forth()
    {
        var hint = Make("""<widget right="20"><XMove speed="60" distance="15"/></widget>""").Need<XMove>();
        var startPosition = hint.Transform.LocalPosition;
        hint.Open();
        Host.Run(0.2f);
        Assert.Equal(-12, hint.Transform.LocalPosition.X - startPosition.X, 0.1f);
        Host.Run(0.1f);
        Assert.Equal(-3, hint.Transform.LocalPosition.X - startPosition.X, 0.1f);
        hint.Close();
        Assert.Equal(startPosition, hint.Transform.LocalPosition);
    }

    [Fact]
    public void A_filter_keeps_some_emoji_out_of_a_label()
    {
        Label.DefaultEmoji = new AllEmoji();
        var label = Make("""<label text=""><AddFilter/></label>""").Need<Label>();
        Assert.Null(label.Emoji!.MatchEmoji("#doge1", 0));
        Assert.NotNull(label.Emoji.MatchEmoji("#cat1", 0));
    }

    private sealed class AllEmoji : IEmojiProvider
    {
        public EmojiSymbol? MatchEmoji(string text, int offset) => new(text[offset..], "x");
    }
}
