using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public sealed class FlowTipTests : ScreenTest
{
    [Fact]
    public void A_burst_of_gains_rises_one_after_another_and_then_the_screen_closes()
    {
        var isOver = false;
        UIFlowTip.FlowGetRewards(Vector3.Zero, JsonTree.Parse("""{"W":1200,"S":0,"item_list":["SPD1","2","SPD2"]}"""), cb: () => isOver = true);
        UIFlowTip.FlowTip(Vector3.Zero, "Well done", "unknown kind");
        UIFlowTip.FlowTip(Vector3.Zero, "Well done");
        Host.Run(0.1f);
        Assert.Equal(1, Shown());
        Host.Run(1f);
        Assert.Equal(2, Shown());
        Assert.Contains("1200", Texts());
        Host.Run(3);
        Assert.False(isOver);
        Host.Run(2);
        Assert.True(isOver);
        Assert.False(Screens.IsUIActive("FlowTipUI"));
        Assert.Single(Logged, line => line.Text.StartsWith("start flow null"));
    }

    private static int Shown() => Screens.FindUI("FlowTipUI")!.Children.Count(child => !child.IsDying && child.ActiveSelf);

    private static List<string> Texts() => Screens.FindUI("FlowTipUI")!.GetComponentsInChildren<Label>(false).ConvertAll(label => label.Text);
}
