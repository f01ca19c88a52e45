using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public class PointerTests : WidgetTest
{
    private readonly List<string> _heard = [];

    [Fact]
    public void The_frontmost_touchable_widget_gets_the_click()
    {
        var low = Clickable(Root.Object, "low");
        var high = Clickable(Root.Object, "high");
        var screen = Add<Panel>("screen");
        var inScreen = Clickable(screen.Object, "inScreen");

        Click();
        screen.Depth = -1;
        Click();
        screen.Object.SetActive(false);
        Click();
        low.Depth = 1;
        Click();
        low.Object.Need<TouchArea>().Enabled = false;
        high.Object.SetActive(false);
        Click();
        // What is scaled to nothing lies under no pointer, though it has a place.
        high.Object.SetActive(true);
        high.Transform.LocalScale = new Vector3(1, 0, 1);
        Click();

        Assert.Equal(["inScreen", "inScreen", "high", "low"], _heard);
        Assert.Null(Pointer.Touch.Current);
        Assert.False(inScreen.Object.ActiveInHierarchy);

        void Click()
        {
            Host.Run(1);
            Pointer.Click(new Vector2(100, 100));
        }
    }

    [Fact]
    public void Listeners_for_all_hear_before_the_object_and_a_fault_stops_nobody()
    {
        var widget = Clickable(Root.Object, "own");
        Pointer.Pressed += (o, pressed) => _heard.Add($"any {pressed}");
        Pointer.Clicked += _ => throw new InvalidOperationException("broken");
        Pointer.Clicked += o => _heard.Add("any click on " + o?.Name);
        EventListener.Of(widget.Object).Press = (_, pressed) => _heard.Add($"own {pressed}");

        Pointer.Click(new Vector2(100, 100));

        Assert.Equal(["any True", "own True", "any False", "own False", "any click on own", "own"], _heard);
        Assert.Contains(Logged, l => l.Text.Contains("broken"));
    }

    [Fact]
    public void A_drag_begins_after_some_pixels_and_goes_to_the_nearest_taker()
    {
        var view = AddAt<Panel>(Root.Object, "view", 0, 0, 640, 400).Object.AddComponent<ScrollView>();
        var content = AddAt<Widget>(view.Object, "content", 0, 0, 600, 1000);
        content.Top = 0;
        content.Bottom = null;
        var item = Clickable(content.Object, "item");
        EventListener.Of(item.Object).Drag = (_, way) => _heard.Add($"drag {way.Y}");
        EventListener.Of(item.Object).DragEnd = _ => _heard.Add("end");
        view.ScrollTo(0, 1, instant: true);
        var start = view.Transform.LocalPosition.Y;

        Pointer.Move(new Vector2(100, 100));
        Pointer.Press();
        Pointer.Move(new Vector2(100, 90));
        Assert.Empty(_heard);
        Pointer.Move(new Vector2(100, 80));
        Pointer.Move(new Vector2(100, 60));
        Pointer.Release();

        Assert.Equal(["drag -10", "drag -20", "end"], _heard);
        Assert.Equal(start - 30, view.Transform.LocalPosition.Y, 0.1f);
    }

    [Fact]
    public void A_release_over_the_pressed_object_is_a_click_unless_something_was_dragged()
    {
        var wide = Clickable(Root.Object, "wide");

        Drag(new Vector2(60, 100), new Vector2(140, 100));
        Drag(new Vector2(60, 100), new Vector2(400, 100));
        wide.Object.AddComponent<DragScroll>().View =
            AddAt<Panel>(Root.Object, "view", 300, 300, 10, 10).Object.AddComponent<ScrollView>();
        Drag(new Vector2(60, 100), new Vector2(140, 100));

        Assert.Equal(["wide"], _heard);

        void Drag(Vector2 from, Vector2 to)
        {
            Pointer.Move(from);
            Pointer.Press();
            Pointer.Move(to);
            Pointer.Release();
        }
    }

    [Fact]
    public void What_no_widget_takes_goes_to_the_scene_and_then_to_the_fallback()
    {
        var house = new SceneObject("house");
        var camera = new SceneObject("camera");
        EventListener.Of(house).Click = _ => _heard.Add("house");
        EventListener.Of(camera).Click = _ => _heard.Add("camera");
        Pointer.Fallback = camera;
        Pointer.ScenePicker = (Engine.Drawing.Camera _, Ray ray, out Vector3 point) =>
        {
            point = ray.Origin;
            return ray.Origin.X < 0 ? house : null;
        };
        Clickable(Root.Object, "widget");

        foreach (var x in (int[])[100, 300, 500])
            Pointer.Click(new Vector2(x, 100));
        Pointer.Enabled = false;
        Pointer.Click(new Vector2(100, 100));

        Assert.Equal(["widget", "house", "camera"], _heard);
    }

    [Fact]
    public void A_widget_in_the_scene_is_touched_through_the_camera_that_shows_it()
    {
        var eye = new SceneObject("eye").AddComponent<Engine.Drawing.Camera>();
        eye.Transform.Position = new Vector3(0, 0, -10);
        eye.CullingMask = 1 << Layers.Default;
        var sign = new SceneObject("sign");
        sign.Transform.Position = new Vector3(0, 2, 5);
        sign.Transform.LocalScale = new Vector3(0.01f);
        sign.AddComponent<Panel>();
        EventListener.Of(AddAt<Widget>(sign, "bubble", 0, 0, 100, 100).Object).Click = o => _heard.Add(o.Name);
        var at = eye.WorldToViewport(sign.Need("bubble").Transform.Position);

        Pointer.Click(new Vector2(at.X * 640, at.Y * 1024));
        Pointer.Click(new Vector2(at.X * 640, at.Y * 1024 + 80));

        Assert.Equal(["bubble"], _heard);
    }

    [Fact]
    public void Clipped_content_can_be_touched_only_where_it_shows()
    {
        var panel = AddAt<Panel>(Root.Object, "panel", 0, 0, 640, 120);
        panel.Clips = true;
        Clickable(panel.Object, "item");

        Pointer.Click(new Vector2(100, 110));
        Pointer.Click(new Vector2(100, 130));

        Assert.Equal(["item"], _heard);
    }

    [Fact]
    public void A_click_that_switches_the_input_off_ends_once_and_a_held_press_is_let_go()
    {
        var listener = EventListener.Of(Clickable(Root.Object, "click").Object);
        listener.Press = (_, pressed) => _heard.Add(pressed ? "down" : "up");
        listener.Click = _ => Pointer.Enabled = false;
        Pointer.Click(new Vector2(100, 100));
        Assert.Equal(["down", "up"], _heard);

        Pointer.Enabled = true;
        Pointer.Press();
        Pointer.Enabled = false;

        Assert.Equal(["down", "up", "down", "up"], _heard);
        Assert.Empty(Pointer.Touches);
    }

    [Fact]
    public void Quick_clicks_and_long_presses_are_told_apart()
    {
        var listener = EventListener.Of(Clickable(Root.Object, "click").Object);
        listener.DoubleClick = _ => _heard.Add("double");
        listener.LongPress = _ => _heard.Add("long");

        Pointer.Click(new Vector2(100, 100));
        Host.Run(0.1f);
        Pointer.Click(new Vector2(100, 100));
        Host.Run(1);
        Pointer.Press();
        Host.Run(1);
        Pointer.Release();

        Assert.Equal(["click", "click", "double", "long"], _heard);
    }

    [Fact]
    public void The_second_press_of_a_double_click_reaches_nothing_that_the_first_has_opened_or_uncovered()
    {
        Clickable(Root.Object, "behind");
        var screen = Add<Panel>("screen").Object;
        var front = Clickable(screen, "front").Object;
        EventListener.Of(front).Click += _ => screen.SetActive(false);
        EventListener.Of(Root.Object.Need("behind")).Click += _ => screen.SetActive(true);

        foreach (var after in (float[])[1, 0.16f, 1, 0.16f, 1])
        {
            Host.Run(after);
            Pointer.Click(new Vector2(100, 100));
        }

        Assert.Equal(["front", "behind", "front"], _heard);
    }

    [Fact]
    public void A_button_that_pays_passes_over_presses_that_were_meant_for_what_lay_there_before()
    {
        Clickable(Root.Object, "price").Object.AddComponent<Button>().Pays = true;
        var free = Clickable(Root.Object, "free").Object;
        EventListener.Of(free).Click += _ => free.SetActive(false);

        Click(after: 1);
        Click(after: 0.16f);
        Click(after: 0.6f);
        Click(after: 0.16f);
        Pointer.Enabled = false;
        Host.Run(2);
        // The answer is there, and the hand was on its way already.
        Pointer.Enabled = true;
        Click(after: 0.1f);
        Click(after: 0.6f);
        // What the click has opened took its time.
        Host.RunFrame(2);
        Click(after: 0);
        Assert.Equal(["free", "price", "price"], _heard);

        // He taps on and on, and sees what each second tap does.
        for (var i = 0; i < 4; i++)
            Click(after: 0.4f);
        Assert.Equal(5, _heard.Count);

        void Click(float after)
        {
            Host.Run(after);
            Pointer.Click(new Vector2(100, 100));
        }
    }

    private Widget Clickable(SceneObject parent, string name)
    {
        var widget = AddAt<Widget>(parent, name, 50, 50, 100, 100);
        EventListener.Of(widget.Object).Click = o => _heard.Add(o.Name);
        return widget;
    }
}
