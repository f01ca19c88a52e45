/*
 * Tests the helper methods for buttons, sprites and scroll views on single widgets that Make
 * builds from XML. Sprite tests call AddAtlas first, because the sprite names and sizes they use
 * come from the atlas files it adds. Click goes through the pointer, so the button tests cover the
 * whole way from a press to the handler and its sound.
 */
using Movra.Engine.Assets;
using Movra.Engine.Audio;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class WidgetExtensionTests : WidgetTreeTest
{
    /// <summary>
    /// An empty name plays the default click and "NULL" plays nothing. A bare name gets the folder
    /// "sound/" in front, while a name that already has it stays as it is.
    /// </summary>
    [Theory]
    [InlineData("", "sound/click_button_public")]
    [InlineData("NULL", null)]
    [InlineData("click_button2_public", "sound/click_button2_public")]
    [InlineData("sound/click_button2_public", "sound/click_button2_public")]
    public void Clicks_play_their_sound_and_set_the_current_button(string sound, string? expectedClip)
    {
        var button = Make("""<button image="x" width="90" height="60"/>""").Need<Button>();
        Button? current = null;
        // Button.Current is set only while the handler runs, so it has to be captured inside the
        // handler; after the click it is null again.
        button.SetListener(() => current = Button.Current, sound);

        Click(button.Object);

        Assert.Same(button, current);
        Assert.Null(Button.Current);
        // Takes the last source that has a clip, which gives null if no sound was played.
        Assert.Equal(expectedClip,
            Host.Scenes.FindAll<AudioSource>().Select(source => source.Clip?.Name)
                .LastOrDefault(name => name is not null));
    }

    [Fact]
    public void A_failing_handler_is_logged_and_receives_the_next_click()
    {
        var button = Make("""<button image="x" width="90" height="60"/>""").Need<Button>();
        var calls = new List<string>();
        // Added to the list directly, next to the one set by SetListener. It runs first and must
        // not run again after ClearListener.
        button.Handlers.Add(() => calls.Add("own"));
        button.SetListener(() =>
        {
            calls.Add("click");
            throw new InvalidOperationException("broken on purpose");
        });
        button.Object.SetPressListener((_, pressed) => calls.Add(pressed ? "press" : "release"));

        Click(button.Object);
        // The two clicks from here on add a single "click" to the list: the own handler and the
        // press listener are gone, and SetListener(null) removes the rest.
        button.ClearListener();
        button.Object.ClearPressListener();
        Click(button.Object);
        button.SetListener(null);
        Click(button.Object);

        Assert.Equal(["press", "release", "own", "click", "click"], calls);
        // One logged exception for each "click" in the list, so the handler was called again
        // although it had thrown before.
        Assert.Equal(2,
            Logged.Count(line => line.Kind == LogSeverity.Exception && line.Text.Contains("broken on purpose")));
        // The current button must be reset even when the handler throws.
        Assert.Null(Button.Current);
    }

    [Fact]
    public void A_red_dot_appears_only_for_counts_above_zero()
    {
        var root = Make("""<button image="x"><sprite name="point"><label text="?"/></sprite></button>""");
        var button = root.GetComponent<Button>();
        button.SetGuideCount(0);
        Assert.False(root.Need("point").ActiveSelf);
        button.SetGuideCount(12);
        Assert.Equal((true, "12"), (root.Need("point").ActiveSelf, root.NeedInChildren<Label>().Text));
        button.SetGuidePoint(false);
        Assert.False(root.Need("point").ActiveSelf);
        // An object without a "point" child is accepted; the test fails if this throws.
        new SceneObject().SetGuideCount(3);
    }

    /// <summary>
    /// The full size includes the padding: "wide" is 90 + 10 by 50, and fitting 100 x 50 into 80 x
    /// 80 gives 80 x 40. "square" grows from 9 x 9 to 80 x 80. The unknown sprite leaves the size
    /// at 100 x 100.
    /// </summary>
    [Theory]
    [InlineData("wide", "80 40")]
    [InlineData("high", "40 80")]
    [InlineData("square", "80 80")]
    [InlineData("none", "100 100")]
    public void Sprites_fit_into_a_box_by_their_full_size(string name, string size)
    {
        AddAtlas();
        var sprite = Make("""<sprite width="100" height="100"/>""").Need<Sprite>();
        sprite.SetSpriteName(name, 80, 80, adjust_size: true);
        Assert.Equal(size, $"{sprite.Width} {sprite.Height}");
        // Works in both directions: the two messages must be logged for "none" and must be absent
        // for the other names.
        Assert.All(["can not find atlas:none", "sprite name is not in any atlas, name:none"],
            text => Assert.Equal(name == "none", Logged.Any(line => line.Text.Contains(text))));
    }

    /// <summary>
    /// The atlas has no title_French, so French falls back to the English sprite.
    /// </summary>
    [Theory]
    [InlineData("German", "title_German")]
    [InlineData("French", "title_English")]
    public void Sprites_with_words_follow_the_language(string language, string shown)
    {
        AddAtlas();
        LocalizationMgr.language = language;
        var sprite = Make("""<sprite image="wide"/>""").Need<Sprite>();
        Assert.True(sprite.SetLangSprite("title"));
        Assert.Equal(shown, sprite.Image);
        // "wide" has no variant for a language, so the call returns false and the image stays.
        Assert.False(sprite.SetLangSprite("wide"));
        Assert.Equal(shown, sprite.Image);
    }

    [Fact]
    public void A_sprite_missing_in_a_bundled_atlas_is_replaced_by_the_fallback()
    {
        AddAtlas();
        var button = Make("""<button image="high"/>""").Need<Button>();
        // The button passed as the last argument takes over the image too, so that button and
        // target stay equal.
        button.Target!.SetBundleSpriteName("wide", "atlases/test", "square", button);
        Assert.Equal(("wide", "wide"), (button.Image, button.Target!.Image));
        button.Target.SetBundleSpriteName("none", "atlases/test", "square", button);
        Assert.Equal(("square", "square"), (button.Image, button.Target.Image));
        button.Target.SetBundleSpriteName("wide", "atlases/missing", "high");
        // The replacement for a missing bundle is checked after a few frames, not right after the
        // call.
        RunFrames(3);
        Assert.Equal("high", button.Target.Image);
        Assert.Contains(Logged, line => line.Text.StartsWith("Bundle'Atlas:atlases/missing is null,error from "));
    }

    [Fact]
    public void Views_scroll_to_objects()
    {
        var view = Make("""
            <scroll width="300" height="200"><column left="0" top="0">
              <widget name="a" width="300" height="90"/><widget name="b" width="300" height="90"/><widget name="c" width="300" height="90"/>
              <widget name="d" width="300" height="90"/><widget name="e" width="300" height="90"/><widget name="f" width="300" height="90"/>
            </column></scroll>
            """).Need<ScrollView>();
        // The view is 200 high and the six rows of 90 make 540, so it scrolls by up to 340. Row b
        // (90 to 180) is already visible: 0. Row c ends at 270: 270 - 200 = 70. Its top with -20:
        // 180 - 20 = 160. Its centre: 225 - 100 = 125. The last is 340 * (0.5 + 1/34) = 180.
        Assert.Equal([0, 70, 160, 125, 180], ReadScrollOffsets());

        // The steps run one after another as the assertion enumerates them, and each starts from
        // the offset that the previous one left.
        IEnumerable<float> ReadScrollOffsets()
        {
            view.SetSceneObjectOnView(Child("b"), instant: true);
            yield return ReadScrollOffset();
            view.SetSceneObjectOnView(Child("c"), instant: true);
            yield return ReadScrollOffset();
            view.SetSceneObjectToTop(Child("c"), -20);
            yield return ReadScrollOffset();
            view.SetExtraSceneObjectOnViewCenterBy(Child("c"), instant: true);
            yield return ReadScrollOffset();
            view.ScrollSmooth(0, 0.5f + 1 / 34f);
            Host.Run(2);
            yield return MathF.Round(ReadScrollOffset());
        }

        SceneObject Child(string name) => view.Object.Need(name);

        // The clip region holds its centre in Y and its height in W, so half the height is added
        // to get from the centre to the edge.
        float ReadScrollOffset() => view.Panel.ClipRegion.Y + view.Panel.ClipRegion.W / 2 - view.Panel.LocalRect.Top;
    }

    /// <summary>
    /// Adds an index that maps each sprite name to the atlas, then the atlas itself. A single pixel
    /// is enough as the picture, because the tests look only at names and sizes.
    /// </summary>
    private void AddAtlas()
    {
        string[] names = ["wide", "high", "square", "title_German", "title_English"];
        Files.Add("atlases/index.json",
            $$"""{ {{string.Join(',', names.Select(name => $"\"{name}\":\"atlases/test\""))}} }""");
        Files.Add("atlases/test.png", new Bitmap(1, 1).ToPng());
        Files.Add("atlases/test.json", """
            {"texture":"atlases/test","sprites":{
              "wide":{"w":90,"h":50,"pad":[10,0,0,0]},"high":{"w":50,"h":100},"square":{"w":9,"h":9},"title_German":{"w":9,"h":9},
              "title_English":{"w":9,"h":9}
            }}
            """);
    }
}
