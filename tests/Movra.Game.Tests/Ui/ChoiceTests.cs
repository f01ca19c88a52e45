using System.Numerics;
using Movra.Engine.Preferences;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Tests drop lists, popups, check boxes, held buttons and other widgets that open or switch.</summary>
public class ChoiceTests : WidgetTreeTest
{
    private readonly List<string> _calls = [];

    [Fact]
    public void Only_one_drop_list_of_a_group_is_open()
    {
        AddPlayer();
        var go =
            Make(
                $"<widget width='640' height='1024'>{DropList("a", 300, "x")}{DropList("b", 200, "x")}{DropList("c", 0, "y")}</widget>");
        Click(go, "a");
        Click(go, "c");
        Assert.Equal("a c", DescribeOpenLists());
        Click(go, "b");
        Assert.Equal("b c", DescribeOpenLists());
        Click(go, "b");
        Assert.Equal("c", DescribeOpenLists());

        // List c is at the lower edge of the window, so it opens upwards.
        Assert.Equal(0, FindDropPanel("b").Need<Widget>().Nudge.Y);
        Assert.Equal(150 + 60 + 10, FindDropPanel("c").Need<Widget>().Nudge.Y);

        string DescribeOpenLists() =>
            string.Join(' ', new[] { "a", "b", "c" }.Where(name => FindDropPanel(name).ActiveSelf));

        SceneObject FindDropPanel(string name) => go.Need(name + "/drop");

        static string DropList(string name, int bottom, string group) => $"""
            <button name="{name}" image="x" width="200" height="60" left="0" bottom="{bottom}">
              <widget name="drop" active="false" width="200" height="150" top="60"/>
              <XDropList dropSp="./drop" dropListGroup="{group}"/>
            </button>
            """;
    }

    [Fact]
    public void A_popup_closes_on_a_click_outside_it()
    {
        var go = Make("""
            <widget width="640" height="1024">
              <button name="open" image="x" width="100" height="60" left="0" top="0"/>
              <widget name="popup" width="300" height="300" center="0" middle="0">
                <XPopupPanel/>
                <panel left="0" right="0" top="0" bottom="0">
                  <button name="inner" image="x" width="100" height="60" center="0" middle="0"/>
                </panel>
              </widget>
            </widget>
            """);
        var popup = go.Need("popup").Need<XPopupPanel>();
        popup.Init(go.Find("open"), RecordCall("show"), RecordCall("close"));
        Assert.False(popup.IsShow);
        Click(go, "open");
        Click(go, "inner");
        Assert.True(popup.IsShow);
        Click(go, "open");
        Assert.False(popup.IsShow);
        Click(go, "open");
        PointerEvents.Current.Click(new Vector2(5, 5));
        Click(go, "open");
        Assert.Equal(["show", "close", "show", "close", "show"], _calls);

        var hidden = Make("""<widget active="false"><XPopupPanel/></widget>""").Need<XPopupPanel>();
        hidden.Show();
        Frame();
        Assert.True(hidden.IsShow);
    }

    [Fact]
    public void Check_boxes_can_refuse_to_change()
    {
        var box = Make("""<widget><toggle name="t" image="x" width="60" height="60"/><XCheckBox/></widget>""")
            .Need<XCheckBox>();
        box.SetListener(state => _calls.Add($"{state}"));
        box.Init(true);
        box.Init(true);
        Click(box.Object, "t");
        box.SetDisable(true);
        Click(box.Object, "t");
        Assert.False(box.Object.NeedInChildren<Toggle>().Value);
        box.SetDisable(false);
        box.SetCheck(true);
        Assert.Equal(["False", "False", "True"], _calls);
        Assert.True(box.isCheck);
    }

    [Fact]
    public void Held_buttons_repeat_faster_and_faster()
    {
        var button =
            Make("""<button image="x" width="60" height="60"><XRepeatButton/></button>""").Need<XRepeatButton>();
        var times = new List<double>();
        button.SetListener(_ => times.Add(Time.Now));
        PointerEvents.Current.Move(PixelOf(button.Transform.Position));
        PointerEvents.Current.Press();
        var start = Time.Now;
        Host.Run(4);
        PointerEvents.Current.Release();
        var count = times.Count;
        Host.Run(1);
        Assert.Equal(count, times.Count);
        Assert.Equal(0.8f, times[0] - start, 0.03f);
        Assert.Equal(0.134f, times[1] - times[0], 0.03f);
        Assert.Equal(0.02f, times[^1] - times[^2], 0.021f);

        button.SetListener(null);
        button.Object.SetListener(() => _calls.Add("click"));
        PointerEvents.Current.Press();
        Host.Run(0.85f);
        PointerEvents.Current.Move(PixelOf(button.Transform.Position) + new Vector2(20, 0));
        Host.Run(1);
        PointerEvents.Current.Release();
        Assert.Equal(["click"], _calls);
    }

    [Fact]
    public void A_hold_ended_by_its_own_callback_still_counts_that_call()
    {
        var hold = new SceneObject().AddComponent<XHoldOnEx>();
        hold.SetHoldOnListener(true, 0.5f, 0.3f, new XUIEventCallback(null, call =>
        {
            if (call.GetInt("times") == 2)
                hold.SetEnd();
        }), RecordCall("end "));
        Host.Run(2);
        Assert.Equal(["end 2"], _calls);
    }

    [Theory]
    [InlineData(0.5f, 0.3f, 1.25f, "1 2 3 end 4")]
    [InlineData(0.7f, 0, 1.05f, "1 2 3 4 end 5")]
    [InlineData(2, 1, 1, "end 1")]
    public void Holding_repeats_the_call_after_a_delay(float start, float interval, float seconds, string expected)
    {
        var hold = new SceneObject().AddComponent<XHoldOnEx>();
        hold.SetHoldOnListener(true, start, interval, RecordCall(""), RecordCall("end "));
        Host.Run(seconds / 2);
        hold.SetHoldOnListener(true, 0, 0, RecordCall("another "), null);
        Host.Run(seconds / 2);
        hold.SetHoldOnListener(false, 0, 0, null, null);
        Host.Run(1);
        Assert.Equal(expected, string.Join(' ', _calls));
    }

    [Fact]
    public void Groups_collapse_and_the_players_choice_is_saved()
    {
        var go = Make("""
            <button image="x" width="60" height="60">
              <widget name="a"><XResAndProgress/><ScaleTween enabled="false" from="0,0,0" duration="0.2"/></widget>
              <panel name="b" depth="3">
                <XResAndProgress/>
                <ScaleTween enabled="false" from="0,0,0" duration="0.2"/>
              </panel>
              <XUIPopupController tweenTargets="./a, ./b"/>
            </button>
            """);
        var group = go.Need<XUIPopupController>();
        group.switchCb = new XUIEventCallback(null, ps => _calls.Add($"{ps.GetBool("show")}"));
        Click(go);
        Click(go);
        Assert.Equal(("hide", 0), (group.userSetting, Scale("a")));
        group.Show(false);
        Host.Run(0.1f);
        Assert.InRange(Scale("b"), 0.1f, 0.9f);
        Assert.True(go.Need("b").Need<Panel>().Depth > 10);
        Host.Run(0.2f);
        group.Hide(_ => _calls.Add("hidden"), false);
        Host.Run(0.1f);
        group.Show(false);
        Host.Run(0.3f);
        Assert.Equal((1, 1), (Scale("a"), Scale("b")));
        group.Hide(_ => _calls.Add("hidden"), false);
        Host.Run(0.3f);
        Assert.Equal(["True", "False", "True", "False", "True", "False", "hidden", "hidden"], _calls);
        Assert.Equal((3, "hide"),
            (go.Need("b").Need<Panel>().Depth, PreferenceStore.Current.GetString(go.Path.TrimStart('/'))));

        float Scale(string name) => go.Need(name).Transform.LocalScale.X;
    }

    [Fact]
    public void Highlighted_chests_pulse_until_they_are_open()
    {
        var box = Make("""
            <widget>
              <widget name="normal"/>
              <widget name="opened"/>
              <widget name="light"/>
              <XBox/>
            </widget>
            """).Need<XBox>();
        box.SetBoxOpen(false);
        box.SetHighlight(true);
        Host.Run(0.3f);
        Assert.InRange(box.Transform.LocalScale.X, 1.02f, 1.1f);
        Assert.Equal("normal light", DescribeVisibleParts());
        box.SetBoxOpen(true);
        Host.Run(0.3f);
        Assert.Equal(("opened", 1), (DescribeVisibleParts(), box.Transform.LocalScale.X));

        string DescribeVisibleParts() =>
            string.Join(' ', box.Object.Children.Where(go => go.ActiveSelf).Select(go => go.Name));
    }

    private XUIEventCallback RecordCall(string name) => new(null, ps => _calls.Add(name + ps.GetString("times")));
}
