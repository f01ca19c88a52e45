/*
 * Drives a simulated pointer over overlapping widgets and checks who receives presses, clicks and
 * drags. Listeners append to one list of events, and most tests compare the whole list, so an
 * extra event fails them just like a missing one or a wrong order. Pointer positions are pixels
 * from the bottom left, and at the test window's size they equal layout units. Time matters as
 * well: the delays between clicks decide whether a press counts as a double click, a long press or
 * one that comes too early.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public class PointerTests : WidgetTest
{
    /// <summary>
    /// Starts empty in each test, because xUnit creates a new instance of the class for every one.
    /// </summary>
    private readonly List<string> _events = [];

    [Fact]
    public void The_frontmost_touchable_widget_gets_the_click()
    {
        var low = AddClickable(Root.Object, "low");
        var high = AddClickable(Root.Object, "high");
        var screen = Add<Panel>("screen");
        var inScreen = AddClickable(screen.Object, "inScreen");

        Click();
        // The nested panel stays in front of the root's widgets even at depth -1, hence the second
        // "inScreen" in the result.
        screen.Depth = -1;
        Click();
        screen.Object.SetActive(false);
        Click();
        // Without the screen, "high" wins as the later of two siblings, until the greater depth
        // brings "low" to the front.
        low.Depth = 1;
        Click();
        low.Object.Need<TouchArea>().Enabled = false;
        high.Object.SetActive(false);
        Click();
        // A widget whose scale is zero can't be clicked, although it still has a position.
        high.Object.SetActive(true);
        high.Transform.LocalScale = new Vector3(1, 0, 1);
        Click();

        // Six clicks leave four events, because the last two find nothing that can be touched.
        Assert.Equal(["inScreen", "inScreen", "high", "low"], _events);
        Assert.Null(Pointer.Pointer.Hovered);
        Assert.False(inScreen.Object.ActiveInHierarchy);

        void Click()
        {
            // Keeps the clicks apart. A press soon after another one may be ignored if a different
            // object has come under the pointer.
            Host.Run(1);
            Pointer.Click(new Vector2(100, 100));
        }
    }

    [Fact]
    public void Global_listeners_run_before_those_of_the_object_and_survive_an_exception()
    {
        var widget = AddClickable(Root.Object, "own");
        Pointer.Pressed += (o, pressed) => _events.Add($"any {pressed}");
        // Comes before the next handler on purpose: its exception must be logged without keeping
        // the later handler or the object's own listener from running.
        Pointer.Clicked += _ => throw new InvalidOperationException("broken");
        Pointer.Clicked += o => _events.Add("any click on " + o?.Name);
        EventListener.GetOrAdd(widget.Object).Press = (_, pressed) => _events.Add($"own {pressed}");

        Pointer.Click(new Vector2(100, 100));

        Assert.Equal(["any True", "own True", "any False", "own False", "any click on own", "own"], _events);
        Assert.Contains(Logged, l => l.Text.Contains("broken"));
    }

    [Fact]
    public void A_drag_begins_after_some_pixels_and_goes_to_the_nearest_receiver()
    {
        var view = AddAt<Panel>(Root.Object, "view", 0, 0, 640, 400).Object.AddComponent<ScrollView>();
        var content = AddAt<Widget>(view.Object, "content", 0, 0, 600, 1000);
        // Ties the content to the upper edge instead of the lower one, so that it can be scrolled.
        content.Top = 0;
        content.Bottom = null;
        var item = AddClickable(content.Object, "item");
        EventListener.GetOrAdd(item.Object).Drag = (_, movement) => _events.Add($"drag {movement.Y}");
        EventListener.GetOrAdd(item.Object).DragEnd = _ => _events.Add("end");
        // At the end of the content, its lowest part is in view and the item lies under the point
        // (100, 100).
        view.ScrollTo(0, 1, instant: true);
        var start = view.Transform.LocalPosition.Y;

        Pointer.Move(new Vector2(100, 100));
        Pointer.Press();
        Pointer.Move(new Vector2(100, 90));
        // Ten pixels are not enough to begin a drag, and they are not made up for later: the first
        // report below is -10, not -20.
        Assert.Empty(_events);
        Pointer.Move(new Vector2(100, 80));
        Pointer.Move(new Vector2(100, 60));
        Pointer.Release();

        Assert.Equal(["drag -10", "drag -20", "end"], _events);
        // The view has moved by the same 10 + 20 units, although the item listens to the drag too.
        // The release over the item adds no click.
        Assert.Equal(start - 30, view.Transform.LocalPosition.Y, 0.1f);
    }

    [Fact]
    public void A_release_over_the_pressed_object_is_a_click_unless_something_was_dragged()
    {
        var wide = AddClickable(Root.Object, "wide");

        // The widget reaches from 50 to 150, so this movement of 80 pixels ends on it and still
        // clicks. The next one ends outside.
        Drag(new Vector2(60, 100), new Vector2(140, 100));
        Drag(new Vector2(60, 100), new Vector2(400, 100));
        // From here on the widget passes drags to a view, so the same movement that clicked before
        // no longer does.
        wide.Object.AddComponent<DragScroll>().View =
            AddAt<Panel>(Root.Object, "view", 300, 300, 10, 10).Object.AddComponent<ScrollView>();
        Drag(new Vector2(60, 100), new Vector2(140, 100));

        Assert.Equal(["wide"], _events);

        void Drag(Vector2 from, Vector2 to)
        {
            Pointer.Move(from);
            Pointer.Press();
            Pointer.Move(to);
            Pointer.Release();
        }
    }

    [Fact]
    public void Clicks_beside_widgets_go_to_the_scene_or_else_to_the_fallback()
    {
        var house = new SceneObject("house");
        var camera = new SceneObject("camera");
        EventListener.GetOrAdd(house).Click = _ => _events.Add("house");
        EventListener.GetOrAdd(camera).Click = _ => _events.Add("camera");
        Pointer.Fallback = camera;
        Pointer.ScenePicker = (Engine.Drawing.Camera _, Ray ray, out Vector3 point) =>
        {
            point = ray.Origin;
            // Rays left of the screen's middle at x = 320 start at a negative X. Thus the click at
            // 300 finds the house, and the one at 500 finds nothing and goes to the fallback.
            return ray.Origin.X < 0 ? house : null;
        };
        AddClickable(Root.Object, "widget");

        foreach (var x in (int[])[100, 300, 500])
            Pointer.Click(new Vector2(x, 100));
        Pointer.Enabled = false;
        Pointer.Click(new Vector2(100, 100));

        Assert.Equal(["widget", "house", "camera"], _events);
    }

    [Fact]
    public void A_widget_in_the_scene_is_touched_through_the_camera_that_shows_it()
    {
        var camera = new SceneObject("eye").AddComponent<Engine.Drawing.Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.CullingMask = 1 << Layers.Default;
        var sign = new SceneObject("sign");
        sign.Transform.Position = new Vector3(0, 2, 5);
        // Turns the bubble's 100 layout units into one unit of the scene.
        sign.Transform.LocalScale = new Vector3(0.01f);
        sign.AddComponent<Panel>();
        EventListener.GetOrAdd(AddAt<Widget>(sign, "bubble", 0, 0, 100, 100).Object).Click = o => _events.Add(o.Name);
        var bubblePoint = camera.WorldToViewport(sign.Need("bubble").Transform.Position);

        // Viewport coordinates are fractions of the window, so they are multiplied by its 640 x
        // 1024 pixels. The second click, 80 pixels higher, has to miss the bubble.
        Pointer.Click(new Vector2(bubblePoint.X * 640, bubblePoint.Y * 1024));
        Pointer.Click(new Vector2(bubblePoint.X * 640, bubblePoint.Y * 1024 + 80));

        Assert.Equal(["bubble"], _events);
    }

    [Fact]
    public void Clipped_content_can_be_touched_only_where_it_shows()
    {
        var panel = AddAt<Panel>(Root.Object, "panel", 0, 0, 640, 120);
        panel.Clips = true;
        AddClickable(panel.Object, "item");

        // Both points lie on the item, which reaches from 50 to 150, but the panel cuts it off at
        // 120.
        Pointer.Click(new Vector2(100, 110));
        Pointer.Click(new Vector2(100, 130));

        Assert.Equal(["item"], _events);
    }

    [Fact]
    public void Disabling_the_input_ends_a_click_once_and_releases_a_held_press()
    {
        var listener = EventListener.GetOrAdd(AddClickable(Root.Object, "click").Object);
        listener.Press = (_, pressed) => _events.Add(pressed ? "down" : "up");
        listener.Click = _ => Pointer.Enabled = false;
        Pointer.Click(new Vector2(100, 100));
        // The release was already reported when the click handler disabled the input, so there
        // must be no second "up".
        Assert.Equal(["down", "up"], _events);

        Pointer.Enabled = true;
        Pointer.Press();
        // Nobody releases the pointer here. Disabling the input has to report the "up" and forget
        // the touch.
        Pointer.Enabled = false;

        Assert.Equal(["down", "up", "down", "up"], _events);
        Assert.Empty(Pointer.Touches);
    }

    [Fact]
    public void Double_clicks_and_long_presses_are_recognised()
    {
        var listener = EventListener.GetOrAdd(AddClickable(Root.Object, "click").Object);
        listener.DoubleClick = _ => _events.Add("double");
        listener.LongPress = _ => _events.Add("long");

        Pointer.Click(new Vector2(100, 100));
        Host.Run(0.1f);
        Pointer.Click(new Vector2(100, 100));
        Host.Run(1);
        Pointer.Press();
        Host.Run(1);
        Pointer.Release();

        // The second click is reported as a click before it counts as a double click. The long
        // press is reported while the pointer is held, and its release causes no click.
        Assert.Equal(["click", "click", "double", "long"], _events);
    }

    [Fact]
    public void The_second_press_of_a_double_click_does_not_reach_a_panel_that_the_first_one_revealed()
    {
        AddClickable(Root.Object, "behind");
        var screen = Add<Panel>("screen").Object;
        var front = AddClickable(screen, "front").Object;
        EventListener.GetOrAdd(front).Click += _ => screen.SetActive(false);
        EventListener.GetOrAdd(Root.Object.Need("behind")).Click += _ => screen.SetActive(true);

        // A click after 0.16 seconds would hit the object that the previous click has just
        // revealed, and is ignored. The clicks after a full second get through, so five clicks
        // give three events.
        foreach (var delay in (float[])[1, 0.16f, 1, 0.16f, 1])
        {
            Host.Run(delay);
            Pointer.Click(new Vector2(100, 100));
        }

        Assert.Equal(["front", "behind", "front"], _events);
    }

    [Fact]
    public void A_purchase_button_ignores_presses_right_after_the_screen_has_changed()
    {
        AddClickable(Root.Object, "price").Object.AddComponent<Button>().Pays = true;
        // Lies over the price button because it is added later. Its first click hides it and
        // thereby reveals the button.
        var free = AddClickable(Root.Object, "free").Object;
        EventListener.GetOrAdd(free).Click += _ => free.SetActive(false);

        Click(delay: 1);
        Click(delay: 0.16f);
        Click(delay: 0.6f);
        Click(delay: 0.16f);
        Pointer.Enabled = false;
        Host.Run(2);
        // Enables the input again, as after a server's reply. A press right afterwards must not buy anything, because
        // the player can't have seen the new screen yet.
        Pointer.Enabled = true;
        Click(delay: 0.1f);
        Click(delay: 0.6f);
        // Runs a long frame, as if the purchase had opened a screen. Again, a press right afterwards must not buy
        // anything.
        Host.RunFrame(2);
        Click(delay: 0);
        Assert.Equal(["free", "price", "price"], _events);

        // Of several quick taps, only every second one buys something.
        for (var i = 0; i < 4; i++)
            Click(delay: 0.4f);
        // These taps come 0.4, 0.8, 1.2 and 1.6 seconds after the long frame. The first is too
        // early, the second buys and starts a new wait, the third is again too early and the
        // fourth buys, so two events join the three. An ignored tap must not restart the wait, or
        // none of them would ever buy.
        Assert.Equal(5, _events.Count);

        void Click(float delay)
        {
            Host.Run(delay);
            Pointer.Click(new Vector2(100, 100));
        }
    }

    /// <summary>
    /// Covers 50 to 150 in both directions of its parent, so that (100, 100) is the middle if the
    /// parent starts at the origin. The handler is assigned, so tests that want to keep the log
    /// entry add theirs with +=.
    /// </summary>
    private Widget AddClickable(SceneObject parent, string name)
    {
        var widget = AddAt<Widget>(parent, name, 50, 50, 100, 100);
        EventListener.GetOrAdd(widget.Object).Click = o => _events.Add(o.Name);
        return widget;
    }
}
