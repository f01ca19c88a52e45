/*
 * Both tests queue their content, advance simulated time and measure positions on the way, then
 * check that the screen closes by itself. The list test also chains a second list from the first
 * one's callback.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Tests texts that rise as a list, and icons of new features that fly to their menu button.</summary>
public sealed class FlowListTests : ScreenTest
{
    [Fact]
    public void A_list_rises_as_a_whole_and_its_callback_can_show_the_next_list()
    {
        UIFlowList.FlowTipList(["one", "two", "three"],
            cb: () => UIFlowList.FlowNcpChangeList(JsonTree.Parse("""{"atk":12,"def":0,"hp":-3}""")));
        // An empty list must neither appear nor log a null start. The single tip below goes to
        // another screen and must not disturb the list.
        UIFlowList.FlowTipList([]);
        UIFlowTip.FlowTip(Vector3.Zero, "alone");
        RunFrames(2);
        var list = Assert.Single(VisibleLists());
        Assert.Equal([-50f, -10f, 30f], list.Children.Select(row => row.Transform.LocalPosition.Y));
        Assert.InRange(list.Transform.LocalPosition.Y, -35f, -30f);
        Host.Run(1.1f);
        Assert.InRange(list.Transform.LocalPosition.Y, 15f, 25f);
        Host.Run(0.3f);
        // The first list is gone and its callback has started this one. Gains are green, losses
        // are red, and the unchanged def is left out.
        Assert.Equal(["[00FF00]atk +12[-]", "[FC2B2A]hp-3[-]"],
            Assert.Single(VisibleLists()).GetComponentsInChildren<Label>(false).ConvertAll(label => label.Text));
        Host.Run(2);
        Assert.False(Screens.IsUIActive("FlowListUI"));
        Assert.DoesNotContain(Logged, line => line.Text.StartsWith("start flow null"));
    }

    [Fact]
    public void New_features_fly_to_their_menu_button()
    {
        Files.Add("UI/UIMainUI.xml", """
            <template>
              <TestScreen/>
              <panel><sprite name="UI" image="heroes" left="20" bottom="20" width="40" height="40"/></panel>
            </template>
            """);
        CreatePlayer(new JsonTree());
        Open("UIMainUI");
        // Of the three names only HERO leads to an element here, which flies to the sprite called
        // "UI".
        UIFlowNewFunction.Show(["HERO", "MORE", "unknown"]);
        RunFrames(2);
        var element = Assert.Single(Screens.FindUI("FlowNewFunctionUI")!.NeedInChildren<XList>()).Object;
        var target = Screens.FindUI("UIMainUI")!.Need("UI").GetPosition();
        var startDistance = Vector3.Distance(element.GetPosition(), target);
        Host.Run(1.3f);
        Assert.InRange(Vector3.Distance(element.GetPosition(), target) / startDistance, 0, 0.5f);
        Host.Run(0.4f);
        Assert.False(Screens.IsUIActive("FlowNewFunctionUI"));

        // Without a name that yields an element, the screen must not stay open.
        UIFlowNewFunction.Show(["MORE"]);
        RunFrames(2);
        Assert.False(Screens.IsUIActive("FlowNewFunctionUI"));
    }

    /// <summary>
    /// Destroyed objects can still be among the children for a while, so they are filtered out.
    /// </summary>
    private static List<SceneObject> VisibleLists() =>
        [.. Screens.FindUI("FlowListUI")!.Children.Where(child => !child.IsBeingDestroyed && child.ActiveSelf)];
}
