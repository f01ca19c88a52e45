/*
 * Checks how controls react to the pointer and to values set by code. Each test places widgets
 * under Root at known rectangles, given as corner, width and height, and then moves or clicks the
 * simulated Pointer at positions inside or outside them. Handlers append to _events, which is
 * compared with the expected calls at the end, so a superfluous event fails a test as well as a
 * missing one.
 */
using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public class ControlTests : WidgetTest
{
    private readonly List<string> _events = [];

    [Fact]
    public void A_button_moves_down_while_pressed_and_a_click_runs_its_handlers_and_calls_its_screen()
    {
        var screen = AddAt<Screen>(Root.Object, "screen", 0, 0, 640, 1024);
        var button = AddButton(screen.Object, "ok");
        var initialRect = RectOf(button.Object.Need<Widget>());
        // Names a method of the screen that holds the button. It is private and is reached through
        // its Callable attribute.
        button.Call = "OnAnswer";
        // Button.Current is set only while the handlers of a click run, which is why it is read
        // here and must be null afterwards.
        button.Handlers.Add(() => _events.Add("first " + Button.Current!.Name));
        button.Handlers.Add(() => _events.Add("second"));
        EventListener.GetOrAdd(button.Object).Click = o => _events.Add("listener");

        Pointer.Move(new Vector2(100, 100));
        Pointer.Press();
        Host.RunFrame(0.02f);
        Assert.Equal(ButtonState.Pressed, button.State);
        Assert.Equal(initialRect with { Y = initialRect.Y - 4 }, RectOf(button.Object.Need<Widget>()));
        Pointer.Release();

        Assert.Equal(initialRect, RectOf(button.Object.Need<Widget>()));
        // Sorted, so the test does not prescribe whether handlers or listeners run first.
        Assert.Equal(["first ok", "listener", "second"], _events.Order());
        Assert.Equal(1, screen.Answers);
        Assert.Null(Button.Current);

        button.Enabled = false;
        Pointer.Click(new Vector2(100, 100));
        Assert.Equal(ButtonState.Disabled, button.State);
        Assert.Equal(3, _events.Count);
    }

    [Fact]
    public void A_copied_widget_does_not_share_the_handlers_of_its_original()
    {
        var button = AddButton(Root.Object, "row");
        button.Handlers.Add(() => _events.Add("handler"));
        EventListener.GetOrAdd(button.Object).Click = _ => _events.Add("listener");

        var copy = button.Object.Clone(Root.Object);
        // The copy has the same rectangle as the button it was made from. If the click reached
        // that button, or if the copy had taken over a handler, _events would not be empty.
        Pointer.ClickOn(copy);

        Assert.Empty(_events);
        Assert.Equal(RectOf(button.Object.Need<Widget>()), RectOf(copy.Need<Widget>()));
    }

    [Fact]
    public void A_selected_tab_stays_pressed_until_code_changes_it()
    {
        var tab = AddButton(Root.Object, "tab");
        tab.ReactsToPointer = false;

        // Everything after this line would normally reset a button: a click, the pointer leaving,
        // and being switched off and on again.
        tab.SetState(ButtonState.Pressed);
        Pointer.Click(new Vector2(100, 100));
        Pointer.Move(new Vector2(600, 600));
        tab.Object.SetActive(false);
        tab.Object.SetActive(true);

        Assert.Equal(ButtonState.Pressed, tab.State);
    }

    [Fact]
    public void Toggles_of_a_group_switch_each_other_off()
    {
        // The toggles are 90 wide and start at 0, 100 and 200, so the clicks at 50 and 150 hit the
        // first and the second.
        var toggles = Enumerable.Range(0, 3)
            .Select(i => AddAt<Widget>(Root.Object, "toggle" + i, i * 100, 0, 90, 90).Object.AddComponent<Toggle>())
            .ToList();
        foreach (var toggle in toggles)
        {
            toggle.Group = 7;
            toggle.Handlers.Add(on => _events.Add($"{toggle.Name} {on}"));
        }

        // Three of these four steps raise no event: the silent change, the click on the toggle
        // that is already on, and the assignment of a value it already has. Only the click at 150
        // does, once for each of the two toggles that change.
        toggles[0].SetSilently(true);
        Pointer.Click(new Vector2(50, 50));
        Pointer.Click(new Vector2(150, 50));
        toggles[1].Value = true;

        Assert.Equal(["toggle0 False", "toggle1 True"], _events.Order());
        Assert.Same(toggles[1], Toggle.FindActive(7));
    }

    [Fact]
    public void A_slider_follows_the_pointer_and_may_be_set_from_within_its_handler()
    {
        var slider = AddAt<Widget>(Root.Object, "slider", 100, 100, 200, 40).Object.AddComponent<Slider>();
        var releases = 0;
        slider.Released = () => releases++;
        // Setting the value here calls the handler again if the value changes. At 0.75 it records
        // "0.75", sets 0.5 and thereby records "0.50". The nested call sets 0.5 again, which is no
        // change, so the recursion ends.
        slider.Handlers.Add(value =>
        {
            _events.Add($"{value:F2}");
            slider.Value = MathF.Min(value, 0.5f);
        });

        // The track runs from 100 to 300, so x = 120 gives 20 / 200 = 0.10, 250 gives 0.75 and 150
        // gives 0.25.
        Pointer.Move(new Vector2(120, 120));
        Pointer.Press();
        Pointer.Move(new Vector2(250, 120));
        Pointer.Release();
        Pointer.Click(new Vector2(150, 120));
        // Not a number counts as 0 and does not get stuck in the slider. Setting a value by code
        // is no release, so the count stays at 2.
        slider.Value = float.NaN;

        Assert.Equal(["0.10", "0.75", "0.50", "0.25", "0.00"], _events);
        Assert.Equal(2, releases);
    }

    /// <summary>
    /// The pointer goes down at (120, 120). Moving by 30 across and 40 along the list is mainly
    /// vertical, so the list scrolls and the slider keeps 0.5 without a release. Moving by 130 and
    /// 10 is horizontal and gives 0.75. Without movement the value follows on release: 20 / 200 =
    /// 0.1.
    /// </summary>
    [Theory]
    [InlineData(150, 160, 0.5f, 0, true)]
    [InlineData(250, 110, 0.75f, 1, false)]
    [InlineData(120, 120, 0.1f, 1, false)]
    public void A_vertical_drag_on_a_slider_scrolls_its_list_instead_of_changing_its_value(int x, int y, float value,
        int expectedReleases,
        bool scrolls)
    {
        var list = AddAt<Widget>(Root.Object, "list", 0, 0, 400, 300).Object.AddComponent<ScrollView>();
        var slider = AddAt<Widget>(list.Object, "slider", 100, 100, 200, 40).Object.AddComponent<Slider>();
        slider.Value = 0.5f;
        var releases = 0;
        slider.Released = () => releases++;

        Pointer.Move(new Vector2(120, 120));
        Pointer.Press();
        // Pressing alone must not change the value, since it is not yet clear whether the list or
        // the slider is meant.
        Assert.Equal(0.5f, slider.Value);
        Pointer.Move(new Vector2(x, y));
        Assert.Equal(scrolls, list.IsDragged);
        Pointer.Release();

        Assert.Equal((value, expectedReleases), (slider.Value, releases));
    }

    /// <summary>
    /// Values are limited to the range from 0 to 1: 7 fills the whole track of 200, and -3 hides
    /// the bar. A quarter of 200 is 50.
    /// </summary>
    [Theory]
    [InlineData(-3, 0, false)]
    [InlineData(0.25f, 50, true)]
    [InlineData(7, 200, true)]
    public void A_progress_bar_grows_with_its_value_and_its_track(float value, int width, bool isShown)
    {
        var track = AddAt<Widget>(Root.Object, "progress", 100, 100, 200, 20);
        var progress = track.Object.AddComponent<ProgressBar>();
        progress.Bar = Add<Widget>(progress.Object, "bar");

        // Shows the bar first, so that hiding it is a real change.
        progress.Value = 0.9f;
        progress.Value = value;

        Assert.Equal(isShown, progress.Bar.Enabled);
        if (!isShown)
            return;
        Assert.Equal(width, progress.Bar.Width);
        // The value is not set again, so the bar has to follow the width of its track by itself.
        track.Width = 400;
        Assert.Equal(2 * width, progress.Bar.Width);
    }

    [Fact]
    public void A_popup_list_offers_its_options_and_closes_on_a_press_elsewhere()
    {
        var list = AddAt<Widget>(Root.Object, "list", 0, 0, 100, 40).Object.AddComponent<PopupList>();
        var menu = AddAt<Column>(Root.Object, "menu", 0, 100, 100, 300);
        // The menu starts with a single entry, yet one for each of the three options is expected
        // once it opens.
        Add<Label>(Add<Row>(menu.Object, "entry").Object);
        (list.Menu, list.Options, list.Selected) = (menu.Object, ["red", "green", "blue"], 0);
        list.Handlers.Add(i => _events.Add($"{i} {list.Value}"));
        menu.Object.SetActive(false);

        Pointer.Click(new Vector2(10, 10));
        Assert.Equal(["red", "green", "blue"], menu.Object.Children.Select(c => c.NeedInChildren<Label>().Text));
        Pointer.ClickOn(menu.Object.Children[2]);
        Assert.False(menu.Object.ActiveSelf);
        Pointer.Click(new Vector2(10, 10));
        Assert.True(menu.Object.ActiveSelf);
        // Lies outside both the list and the menu. It closes the menu without choosing anything,
        // so "2 blue" remains the only event.
        Pointer.Click(new Vector2(600, 900));

        Assert.False(menu.Object.ActiveSelf);
        Assert.Equal(["2 blue"], _events);
    }

    [Fact]
    public void A_sprite_animation_shows_its_pictures_in_the_order_of_their_names_and_ends_once()
    {
        // Out of order and with a foreign name in between, so that both the sorting and the prefix
        // are put to the test.
        string[] names = ["fire_2", "fire_1", "smoke_1", "fire_3"];
        var atlas = new SpriteAtlas(new Texture(new Bitmap(8, 8)), names.Select(n => new AtlasSprite(n, 0, 0, 4, 4)));
        var sprite = Add<Sprite>();
        sprite.Atlas = atlas;
        var animation = sprite.Object.AddComponent<SpriteAnimation>();
        (animation.Prefix, animation.FramesPerSecond, animation.Loop) = ("fire_", 10, false);
        animation.Finished = () => _events.Add("end");

        animation.Play();
        for (var i = 0; i < 5; i++)
        {
            // Records the picture before each frame of 0.1 seconds, which is the time of one
            // picture at 10 per second. The third frame ends the animation, and the last picture
            // stays.
            _events.Add(sprite.Image);
            Host.RunFrame(0.1f);
        }

        Assert.Equal(["fire_1", "fire_2", "fire_3", "end", "fire_3", "fire_3"], _events);
    }

    /// <summary>
    /// Covers 50 to 150 in both directions, so the tests hit its centre at (100, 100).
    /// </summary>
    private Button AddButton(SceneObject parent, string name) =>
        AddAt<Sprite>(parent, name, 50, 50, 100, 100).Object.AddComponent<Button>();

    private sealed class Screen : Widget
    {
        public int Answers { get; private set; }

        [Callable]
        private void OnAnswer() => Answers++;
    }
}
