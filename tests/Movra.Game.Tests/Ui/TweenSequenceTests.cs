using System.Numerics;
using Movra.Engine.Tweens;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class TweenSequenceTests : WidgetTreeTest
{
    [Fact]
    public void Steps_run_one_after_another_and_then_call_back_once()
    {
        var (go, sequence) = MakeSequence();
        var finished = 0;
        sequence.SetOnFinished(() => finished += 100);
        sequence.SetOnFinished(() => finished++);
        sequence.AddTweener(Step("scale", 0, new Vector3(4)));
        sequence.AddTweener(Step("scale", 0.2f, new Vector3(1)));
        sequence.AddTweener(JsonTree.Create("type", "group", "value", JsonTree.Create(
            "1", Step("position", 0.1f, new Vector3(50, 0, 0)),
            "2", JsonTree.Create("type", "alpha", "duration", 0.2f, "alpha", 0.5f, "method", "EaseOut"))));
        sequence.AddTweener(JsonTree.Create("type", "group", "value", new JsonTree()));

        sequence.Begin();
        Assert.Equal(4, go.Transform.LocalScale.X);
        Host.Run(0.15f);
        Assert.InRange(go.Transform.LocalScale.X, 1.1f, 3.9f);
        Assert.Equal(Vector3.Zero, go.Transform.LocalPosition);
        Host.Run(0.2f);
        Assert.Equal((50, 0), (go.Transform.LocalPosition.X, finished));
        Host.Run(0.3f);
        Assert.Equal((0.5f, 1), (go.Need<Widget>().Alpha, finished));

        // A second start does nothing: the sequence has no steps left, and no tween remains on the object.
        sequence.Begin();
        Host.Run(0.3f);
        Assert.Equal(1, finished);
        Assert.Null(go.GetComponent<TweenComponent>());
    }

    [Fact]
    public void A_cleared_sequence_stops_where_it_is()
    {
        var (go, sequence) = MakeSequence();
        sequence.SetOnFinished(() => Assert.Fail("finished"));
        sequence.AddTweener(Step("position", 1, new Vector3(100, 0, 0)));
        sequence.Begin();
        Host.Run(0.5f);
        sequence.Clear();
        var positionWhenCleared = go.Transform.LocalPosition;
        Host.Run(1);
        Assert.Equal(positionWhenCleared, go.Transform.LocalPosition);
    }

    [Fact]
    public void A_step_without_its_target_value_is_rejected()
    {
        var (go, _) = MakeSequence();
        var group = JsonTree.Create(
            "type", "group",
            "value", JsonTree.Create("1", Step("scale", 1, new Vector3(2)), "2", JsonTree.Create("type", "position")));
        Assert.Throws<ArgumentException>(() => new UITweenMonitor().Start(go, group, null));
        Host.Run(0.5f);
        Assert.Equal(1, go.Transform.LocalScale.X);
    }

    [Fact]
    public void A_blinking_widget_changes_every_25_updates()
    {
        var go = Make("""<widget><TweenBright duration="100"/></widget>""");
        var bright = Enumerable.Range(0, 80).Select(_ => { Frame(); return go.Need<Widget>().Bright; }).ToList();
        var changes = Enumerable.Range(1, 79).Where(i => bright[i] != bright[i - 1]).ToList();
        Assert.Equal(25, changes[1] - changes[0]);
    }

    private (SceneObject Go, UITweenSequence Sequence) MakeSequence()
    {
        var go = Make("<widget/>");
        return (go, go.AddComponent<UITweenSequence>());
    }

    private static JsonTree Step(string type, float duration, Vector3 to) =>
        JsonTree.Create("type", type, "duration", duration, type, to);
}
