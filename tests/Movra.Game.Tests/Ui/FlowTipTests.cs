/*
 * Each test queues notices through UIFlowTip, lets simulated time pass and reads the labels that
 * are visible on the shared FlowTipUI screen. Together they cover the spacing of notices, their
 * texts, the final callback and the closing of the screen.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Tests short notices that rise one after another, such as received rewards.</summary>
public sealed class FlowTipTests : ScreenTest
{
    [Fact]
    public void Reward_notices_rise_one_after_another_and_then_the_screen_closes()
    {
        var isCallbackCalled = false;
        // The amount of W appears with a thousands separator, as 1,200.
        UIFlowTip.FlowGetRewards(Vector3.Zero, JsonTree.Parse("""{"W":1200,"S":0,"item_list":["SPD1","2","SPD2"]}"""),
            cb: () => isCallbackCalled = true);
        UIFlowTip.FlowTip(Vector3.Zero, "Well done", "unknown kind");
        UIFlowTip.FlowTip(Vector3.Zero, "Well done");
        Host.Run(0.1f);
        Assert.Equal(1, CountVisibleNotices());
        Host.Run(1f);
        // Notices are spaced out: one is visible after 0.1 seconds, and a second has joined it by
        // 1.1 seconds.
        Assert.Equal(2, CountVisibleNotices());
        Assert.Contains("1,200", ReadNotices());
        Host.Run(3);
        // After 4.1 seconds the callback is still pending; it comes by 6.1 seconds, when the
        // screen has closed too.
        Assert.False(isCallbackCalled);
        Host.Run(2);
        Assert.True(isCallbackCalled);
        Assert.False(Screens.IsUIActive("FlowTipUI"));
        Assert.Single(Logged, line => line.Text.StartsWith("start flow null"));
    }

    [Fact]
    public void Notices_of_changed_attributes_show_the_sign()
    {
        var item = JsonTree.Parse("""{"n_cp":{"atk":10,"def":0,"hp":-5}}""")!;
        UIFlowTip.FlowPropChange(Vector3.Zero, item, 0.1f);
        UIFlowTip.FlowAddProp(Vector3.Zero, JsonTree.Parse("""{"n_cp":{"word_ok":3}}""")!);
        UIFlowTip.FlowAddProp(Vector3.Zero, new JsonTree());
        Host.Run(1.2f);
        // Attributes with a change of 0 and items without any attributes give no notice. A plus
        // sign is added to gains, while losses bring their own minus.
        Assert.Equal(["atk +10", "hp -5", "word_ok +3"], ReadNotices());
    }

    [Fact]
    public void The_callback_is_called_even_if_there_is_nothing_to_show()
    {
        var isCallbackCalled = false;
        // Callers may wait for this callback, so it must come even though no notice is ever shown.
        UIFlowTip.FlowGetRewards(Vector3.Zero, [new ID_Count("SPD1", 1)], "unknown kind", () =>
            isCallbackCalled = true);
        RunFrames(2);
        Assert.True(isCallbackCalled);
        Assert.False(Screens.IsUIActive("FlowTipUI"));
    }

    [Fact]
    public void Notices_hidden_by_a_full_screen_dont_reappear_with_the_next_notice()
    {
        UIFlowTip.FlowTip(Vector3.Zero, "old");
        Host.Run(0.5f);
        // The full screen covers the notice in mid-flight. The old notice must be gone by the time
        // the next one opens the screen again.
        UIEmpty.Show();
        UIEmpty.Close();
        Host.Run(10);
        UIFlowTip.FlowTip(Vector3.Zero, "new");
        Host.Run(0.1f);
        Assert.Equal(["new"], ReadNotices());
        Host.Run(3);
        Assert.False(Screens.IsUIActive("FlowTipUI"));
    }

    private static int CountVisibleNotices() =>
        Screens.FindUI("FlowTipUI")!.Children.Count(child => !child.IsBeingDestroyed && child.ActiveSelf);

    private static List<string> ReadNotices() =>
        Screens.FindUI("FlowTipUI")!.GetComponentsInChildren<Label>(false).ConvertAll(label => label.Text);
}
