using System.Numerics;
using Movra.Engine.Preferences;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Tests drop lists, popups, check boxes, held buttons, collapsible groups and chests.</summary>
public class InteractiveWidgetTests : WidgetTreeTest
{
    private readonly List<string> _calls = [];

    [Fact]
    public void Only_one_drop_list_of_a_group_is_open()
    {
        AddPlayer();
        var root =
            Make(
                $"<widget width='640' height='1024'>{DropList("a", 300, "x")}{DropList("b", 200, "x")}{DropList("c", 0, "y")}</widget>");
        Click(root, "a");
        Click(root, "c");
        Assert.Equal("a c", DescribeOpenLists());
        Click(root, "b");
        Assert.Equal("b c", DescribeOpenLists());
        Click(root, "b");
        Assert.Equal("c", DescribeOpenLists());

        // List c is at the lower edge of the window, so it opens upwards.
        Assert.Equal(0, FindDropPanel("b").Need<Widget>().Nudge.Y);
        Assert.Equal(150 + 60 + 10, FindDropPanel("c").Need<Widget>().Nudge.Y);

        root.SetActive(false);
        root.SetActive(true);
        Assert.Equal("", DescribeOpenLists());

        string DescribeOpenLists() =>
            string.Join(' ', new[] { "a", "b", "c" }.Where(name => FindDropPanel(name).ActiveSelf));

        SceneObject FindDropPanel(string name) => root.Need(name + "/drop");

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
        var root = Make("""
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
        var popup = root.Need("popup").Need<XPopupPanel>();
        popup.Init(root.Find("open"), RecordCall("show"), RecordCall("close"));
        Assert.False(popup.IsShow);
        Click(root, "open");
        Click(root, "inner");
        Assert.True(popup.IsShow);
        Click(root, "open");
        Assert.False(popup.IsShow);
        Click(root, "open");
        PointerEvents.Current.Click(new Vector2(5, 5));
        Click(root, "open");
        Assert.Equal(["show", "close", "show", "close", "show"], _calls);

        var hiddenPopup = Make("""<widget active="false"><XPopupPanel/></widget>""").Need<XPopupPanel>();
        hiddenPopup.Show();
        RunFrames();
        Assert.True(hiddenPopup.IsShow);
    }

    [Fact]
    public void A_disabled_check_box_keeps_its_state()
    {
        var checkBox = Make("""<widget><toggle name="t" image="x" width="60" height="60"/><XCheckBox/></widget>""")
            .Need<XCheckBox>();
        checkBox.SetListener(state => _calls.Add($"{state}"));
        checkBox.Init(true);
        checkBox.Init(true);
        Click(checkBox.Object, "t");
        checkBox.SetDisable(true);
        Click(checkBox.Object, "t");
        Assert.False(checkBox.Object.NeedInChildren<Toggle>().Value);
        checkBox.SetDisable(false);
        checkBox.SetCheck(true);
        Assert.Equal(["False", "False", "True"], _calls);
        Assert.True(checkBox.isCheck);
    }

    [Fact]
    public void Held_buttons_repeat_faster_and_faster()
    {
        var button =
            Make("""<button image="x" width="60" height="60"><XRepeatButton/></button>""").Need<XRepeatButton>();
        var callTimes = new List<double>();
        button.SetListener(_ => callTimes.Add(Time.Now));
        PointerEvents.Current.Move(PixelOf(button.Transform.Position));
        PointerEvents.Current.Press();
        var pressTime = Time.Now;
        Host.Run(4);
        PointerEvents.Current.Release();
        var callCount = callTimes.Count;
        Host.Run(1);
        Assert.Equal(callCount, callTimes.Count);
        Assert.Equal(0.8f, callTimes[0] - pressTime, 0.03f);
        Assert.Equal(0.134f, callTimes[1] - callTimes[0], 0.03f);
        Assert.Equal(0.02f, callTimes[^1] - callTimes[^2], 0.021f);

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
    public void The_number_of_calls_includes_the_one_that_ends_the_hold()
    {
        var hold = new SceneObject().AddComponent<XHoldOnEx>();
        hold.SetHoldOnListener(true, 0.5f, 0.3f, new XUIEventCallback(null, parameters =>
        {
            if (parameters.GetInt("times") == 2)
                hold.SetEnd();
        }), RecordCall("end "));
        Host.Run(2);
        Assert.Equal(["end 2"], _calls);
    }

    [Theory]
    [InlineData(0.5f, 0.3f, 1.25f, "1 2 3 end 4")]
    [InlineData(0.7f, 0, 1.05f, "1 2 3 4 end 5")]
    [InlineData(2, 1, 1, "end 1")]
    public void Holding_repeats_the_call_after_a_delay(float delay, float interval, float seconds, string expected)
    {
        var hold = new SceneObject().AddComponent<XHoldOnEx>();
        hold.SetHoldOnListener(true, delay, interval, RecordCall(""), RecordCall("end "));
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
        var root = Make("""
            <button image="x" width="60" height="60">
              <widget name="a"><XResAndProgress/><ScaleTween enabled="false" from="0,0,0" duration="0.2"/></widget>
              <panel name="b" depth="3">
                <XResAndProgress/>
                <ScaleTween enabled="false" from="0,0,0" duration="0.2"/>
              </panel>
              <XUIPopupController tweenTargets="./a, ./b"/>
            </button>
            """);
        var group = root.Need<XUIPopupController>();
        group.switchCb = new XUIEventCallback(null, parameters => _calls.Add($"{parameters.GetBool("show")}"));
        Click(root);
        Click(root);
        Assert.Equal(("hide", 0), (group.userSetting, ReadScale("a")));
        group.Show(false);
        Host.Run(0.1f);
        Assert.InRange(ReadScale("b"), 0.1f, 0.9f);
        Assert.True(root.Need("b").Need<Panel>().Depth > 10);
        Host.Run(0.2f);
        group.Hide(_ => _calls.Add("hidden"), false);
        Host.Run(0.1f);
        group.Show(false);
        Host.Run(0.3f);
        Assert.Equal((1, 1), (ReadScale("a"), ReadScale("b")));
        group.Hide(_ => _calls.Add("hidden"), false);
        Host.Run(0.3f);
        Assert.Equal(["True", "False", "True", "False", "True", "False", "hidden", "hidden"], _calls);
        Assert.Equal((3, "hide"),
            (root.Need("b").Need<Panel>().Depth, PreferenceStore.Current.GetString(root.Path.TrimStart('/'))));

        float ReadScale(string name) => root.Need(name).Transform.LocalScale.X;
    }

    [Fact]
    public void Highlighted_chests_pulse_until_they_are_open()
    {
        var chest = Make("""
            <widget>
              <widget name="normal"/>
              <widget name="opened"/>
              <widget name="light"/>
              <XBox/>
            </widget>
            """).Need<XBox>();
        chest.SetBoxOpen(false);
        chest.SetHighlight(true);
        Host.Run(0.3f);
        Assert.InRange(chest.Transform.LocalScale.X, 1.02f, 1.1f);
        Assert.Equal("normal light", DescribeVisibleParts());
        chest.SetBoxOpen(true);
        Host.Run(0.3f);
        Assert.Equal(("opened", 1), (DescribeVisibleParts(), chest.Transform.LocalScale.X));

        string DescribeVisibleParts() =>
            string.Join(' ', chest.Object.Children.Where(child => child.ActiveSelf).Select(child => child.Name));
    }

    private XUIEventCallback RecordCall(string name) =>
        new(null, parameters => _calls.Add(name + parameters.GetString("times")));
}
