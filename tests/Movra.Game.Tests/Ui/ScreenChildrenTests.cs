/*
 * Tests the child lookups and switch groups that screens offer, on one small widget tree that
 * OpenScreen builds. The name icon occurs twice in it, as a sprite in row1 and as a label deep in
 * Panel, so that the tests can tell which match wins.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ScreenChildrenTests : ScreenTest
{
    private TestScreen OpenScreen()
    {
        DefineScreen("A", content: """
            <widget name="UI">
              <widget name="row1"><sprite name="icon"/></widget>
              <widget name="row2"><label name="text"/></widget>
              <widget name="Panel"><widget name="deeper"><label name="icon"/></widget></widget>
            </widget>
            """);
        return Open("A");
    }

    [Fact]
    public void Children_are_found_by_name_and_path()
    {
        var screen = OpenScreen();

        // The first match in tree order wins, which is the sprite in row1.
        Assert.IsType<Sprite>(screen.FindWidget<Widget>("icon"));
        // A name may also belong to a parent, in which case the widget of the asked type is taken
        // from below it.
        Assert.Same(screen.FindWidget<Label>("text"), screen.FindWidget<Label>("row2"));
        // A path has to name each level, so leaving out deeper finds nothing.
        Assert.Null(screen.FindChild("Panel/icon"));
        Assert.NotNull(screen.FindChild("Panel/deeper/icon"));
        Assert.Null(screen.FindWidget<Button>("text"));
        Assert.Null(screen.FindChild("no"));
        // FindChild returns null for a missing name, whereas xSubObject throws and names the
        // screen.
        Assert.EndsWith("A has no child \"no\"",
            Assert.Throws<InvalidOperationException>(() => screen.xSubObject("no")).Message);
        Assert.Equal(["row1", "row2"],
            XUIBehaviour.xSubOjects(screen.xSubObject("UI"), "row").Select(child => child.Name));
        // Counts direct children, because the sprite and labels below them are widgets too.
        Assert.Equal(3, XUIBehaviour.xChildren<Widget>(screen.topFrame!).Count());
        Assert.NotNull(screen.Object.FindWidget<Label>("Panel/deeper"));
        Assert.Null(screen.Object.GetSubObjectWidget<Widget>("icon"));

        EngineObject.DestroyNow(screen.FindChild("row1"));
        // With row1 gone the lookup must reach the label in Panel and not return the destroyed
        // sprite.
        Assert.IsType<Label>(screen.FindWidget<Widget>("icon"));
    }

    [Fact]
    public void One_child_of_a_group_is_shown_at_a_time()
    {
        var screen = OpenScreen();
        foreach (var name in new[] { "row1", "row2", "Panel" })
            screen.AddSwitchUI("tabs", name);

        screen.SwitchUI("tabs", "row2");
        Assert.Equal([false, true, false], screen.topFrame!.Children.Select(child => child.ActiveSelf));
        screen.SwitchUI("tabs", "Panel", instant: false);
        Host.Run(0.5f);
        Assert.Equal([false, false, true], screen.topFrame!.Children.Select(child => child.ActiveSelf));
        screen.SwitchUI("tabs", "row1", instant: false);
        RunFrames(6);
        // Interrupts the unfinished change to row1. Half a second later Panel must still be active
        // with full alpha, so the old transition may not go on hiding it.
        screen.SwitchUI("tabs", "Panel");
        Host.Run(0.5f);
        Assert.Equal((true, 1), (screen.xSubObject("Panel").ActiveSelf, screen.xWidget<Widget>("Panel").Alpha));
        // An unknown name is logged and doesn't throw.
        screen.SwitchUI("tabs", "no");
        Assert.Equal("can find ui, name:no", Logged[^1].Text);
    }

    /// <summary>
    /// NaN compares as false with both limits, so it needs its own handling to end at the lower
    /// one.
    /// </summary>
    [Theory]
    [InlineData(5f, 3f)]
    [InlineData(-1f, 0f)]
    [InlineData(2f, 2f)]
    [InlineData(float.NaN, 0f)]
    public void Values_are_clamped(float value, float expected) =>
        Assert.Equal(expected, value.XClamp(0, 3));
}
