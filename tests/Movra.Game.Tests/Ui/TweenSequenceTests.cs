/*
 * Checks the order, timing and end of tweens that are described by JsonTree steps. Steps are
 * queued on a UITweenSequence and started by Begin, and Host.Run then advances the time so that a
 * test can look at the widget between steps. One test starts a group directly through
 * UITweenMonitor, and another watches a blinking widget frame by frame.
 */
using System.Numerics;
using Movra.Engine.Tweens;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class TweenSequenceTests : WidgetTreeTest
{
    [Fact]
    public void Steps_run_one_after_another_and_then_call_back_once()
    {
        var (widget, sequence) = MakeSequence();
        var finishedCount = 0;
        sequence.SetOnFinished(() => finishedCount += 100);
        // The second callback replaces the first; if both ran, the count would be 101.
        sequence.SetOnFinished(() => finishedCount++);
        sequence.AddTweener(CreateStep("scale", 0, new Vector3(4)));
        sequence.AddTweener(CreateStep("scale", 0.2f, new Vector3(1)));
        sequence.AddTweener(JsonTree.Create("type", "group", "value", JsonTree.Create(
            "1", CreateStep("position", 0.1f, new Vector3(50, 0, 0)),
            "2", JsonTree.Create("type", "alpha", "duration", 0.2f, "alpha", 0.5f, "method", "EaseOut"))));
        // An empty group has nothing to wait for and must not hold up the end of the sequence.
        sequence.AddTweener(JsonTree.Create("type", "group", "value", new JsonTree()));

        sequence.Begin();
        // A step of zero duration takes effect within Begin, before time advances.
        Assert.Equal(4, widget.Transform.LocalScale.X);
        Host.Run(0.15f);
        Assert.InRange(widget.Transform.LocalScale.X, 1.1f, 3.9f);
        Assert.Equal(Vector3.Zero, widget.Transform.LocalPosition);
        Host.Run(0.2f);
        // At 0.35 s the scale has ended at 0.2 and the move at 0.3, but the group lasts until its
        // alpha step ends at 0.4, so there is no callback yet.
        Assert.Equal((50, 0), (widget.Transform.LocalPosition.X, finishedCount));
        Host.Run(0.3f);
        Assert.Equal((0.5f, 1), (widget.Need<Widget>().Alpha, finishedCount));

        // A second start does nothing: the sequence has no steps left, and no tween remains on the object.
        sequence.Begin();
        Host.Run(0.3f);
        Assert.Equal(1, finishedCount);
        Assert.Null(widget.GetComponent<TweenComponent>());
    }

    [Fact]
    public void A_cleared_sequence_stops_where_it_is()
    {
        var (widget, sequence) = MakeSequence();
        sequence.SetOnFinished(() => Assert.Fail("finished"));
        sequence.AddTweener(CreateStep("position", 1, new Vector3(100, 0, 0)));
        sequence.Begin();
        Host.Run(0.5f);
        sequence.Clear();
        var positionWhenCleared = widget.Transform.LocalPosition;
        Host.Run(1);
        Assert.Equal(positionWhenCleared, widget.Transform.LocalPosition);
    }

    [Fact]
    public void A_step_without_its_target_value_is_rejected()
    {
        var (widget, _) = MakeSequence();
        var group = JsonTree.Create(
            "type", "group",
            "value", JsonTree.Create("1", CreateStep("scale", 1, new Vector3(2)), "2",
                JsonTree.Create("type", "position")));
        // The second member lacks its "position" value. The whole group must be refused before its
        // valid first member starts, so the scale stays at 1.
        Assert.Throws<ArgumentException>(() => new UITweenMonitor().Start(widget, group, null));
        Host.Run(0.5f);
        Assert.Equal(1, widget.Transform.LocalScale.X);
    }

    [Fact]
    public void A_blinking_widget_changes_every_25_updates()
    {
        var widget = Make("""<widget><TweenBright duration="100"/></widget>""");
        var brightStates =
            Enumerable.Range(0, 80).Select(_ => { RunFrames(); return widget.Need<Widget>().Bright; }).ToList();
        // Index i is the first update with a new state. Only the distance between two changes is
        // checked, as the first may come at any update.
        var changes = Enumerable.Range(1, 79).Where(i => brightStates[i] != brightStates[i - 1]).ToList();
        Assert.Equal(25, changes[1] - changes[0]);
    }

    private (SceneObject Widget, UITweenSequence Sequence) MakeSequence()
    {
        var widget = Make("<widget/>");
        return (widget, widget.AddComponent<UITweenSequence>());
    }

    /// <summary>
    /// The target is stored under the name of the type itself, for example "scale" for a scale
    /// step.
    /// </summary>
    private static JsonTree CreateStep(string type, float duration, Vector3 target) =>
        JsonTree.Create("type", type, "duration", duration, type, target);
}
