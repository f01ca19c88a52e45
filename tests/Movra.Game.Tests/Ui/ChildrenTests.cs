using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ChildrenTests : ScreenTest
{
    private TestScreen OpenScreen()
    {
        Define("A", content: """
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
        var a = OpenScreen();

        Assert.IsType<Sprite>(a.FindWidget<Widget>("icon"));
        Assert.Same(a.FindWidget<Label>("text"), a.FindWidget<Label>("row2"));
        Assert.Null(a.FindChild("Panel/icon"));
        Assert.NotNull(a.FindChild("Panel/deeper/icon"));
        Assert.Null(a.FindWidget<Button>("text"));
        Assert.Null(a.FindChild("no"));
        Assert.EndsWith("A has no child \"no\"",
            Assert.Throws<InvalidOperationException>(() => a.xSubObject("no")).Message);
        Assert.Equal(["row1", "row2"], XUIBehaviour.xSubOjects(a.xSubObject("UI"), "row").Select(o => o.Name));
        Assert.Equal(3, XUIBehaviour.xChildren<Widget>(a.topFrame!).Count());
        Assert.NotNull(a.Object.FindWidget<Label>("Panel/deeper"));
        Assert.Null(a.Object.GetSubObjectWidget<Widget>("icon"));

        EngineObject.DestroyNow(a.FindChild("row1"));
        Assert.IsType<Label>(a.FindWidget<Widget>("icon"));
    }

    [Fact]
    public void One_child_of_a_group_is_shown_at_a_time()
    {
        var a = OpenScreen();
        foreach (var name in new[] { "row1", "row2", "Panel" })
            a.AddSwitchUI("tabs", name);

        a.SwitchUI("tabs", "row2");
        Assert.Equal([false, true, false], a.topFrame!.Children.Select(o => o.ActiveSelf));
        a.SwitchUI("tabs", "Panel", instant: false);
        Host.Run(0.5f);
        Assert.Equal([false, false, true], a.topFrame!.Children.Select(o => o.ActiveSelf));
        a.SwitchUI("tabs", "row1", instant: false);
        Frame(6);
        a.SwitchUI("tabs", "Panel");
        Host.Run(0.5f);
        Assert.Equal((true, 1), (a.xSubObject("Panel").ActiveSelf, a.xWidget<Widget>("Panel").Alpha));
        a.SwitchUI("tabs", "no");
        Assert.Equal("can find ui, name:no", Logged[^1].Text);
    }

    [Theory]
    [InlineData(5f, 3f)]
    [InlineData(-1f, 0f)]
    [InlineData(2f, 2f)]
    [InlineData(float.NaN, 0f)]
    public void Values_are_clamped(float value, float expected) =>
        Assert.Equal(expected, value.XClamp(0, 3));
}
