/*
 * Tests effects that run over time on a widget, and the checks of a player's resources. The
 * constructor puts a fresh widget below the UI root for each test. A test starts an effect,
 * advances the host by a number of seconds and compares the widget before and after the end.
 */
using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class WidgetEffectTests : ScreenTest
{
    private readonly Widget _widget;

    public WidgetEffectTests() => _widget = WidgetTree.AddWidget<Widget>(GlobalManager.uiRoot, "widget");

    /// <summary>
    /// The window reaches from -320 to 320 and from -512 to 512. The start depends on the pivot:
    /// with the pivot on the right edge, x = -320 puts the widget just outside, while a centred
    /// pivot needs half the width more, 320 + 50 = 370.
    /// </summary>
    [Theory]
    [InlineData(UISlideType.LEFT_TO_RIGHT, Pivot.Right, -320, 50)]
    [InlineData(UISlideType.RIGHT_TO_LEFT, Pivot.Center, 370, 50)]
    [InlineData(UISlideType.TOP_TO_BOTTOM, Pivot.Bottom, 100, 552)]
    [InlineData(UISlideType.BOTTOM_TO_TOP, Pivot.Top, 100, -512)]
    public void Widget_slides_in_from_outside_the_window(UISlideType type, Pivot pivot, float fromX, float fromY)
    {
        (_widget.Width, _widget.Height, _widget.Pivot) = (100, 40, pivot);
        _widget.Transform.LocalPosition = new Vector3(100, 50, 0);
        var ended = false;
        UIMgr.SlideOutEffect(_widget.Object, type, () => ended = true);

        // No frame has run yet, so the call itself must have moved the widget to its start.
        Assert.True(Vector3.Distance(new Vector3(fromX, fromY, 0), _widget.Transform.LocalPosition) < 0.1f);
        Host.Run(0.6f);
        Assert.True(ended);
        Assert.True(Vector3.Distance(new Vector3(100, 50, 0), _widget.Transform.LocalPosition) < 0.1f);
    }

    [Fact]
    public void A_new_animation_replaces_the_running_one()
    {
        UIMgr.ShowWidgetScaleAnimation(_widget.Object, 2, 0.4f);
        Host.Run(0.1f);
        // A quarter of 0.4 seconds has passed. A scale near 1.5 fits a rise to 2 and a return to 1
        // within that time.
        Assert.InRange(_widget.Transform.LocalScale.X, 1.3f, 1.7f);
        var stampCount = 0;
        // Starts while the scaling is still running. The count must stay 1 to the end, so the
        // later scaling must not call the stamp's callback again.
        UIMgr.StampEffect(_widget.Object, () => stampCount++);
        Host.Run(1);
        UIMgr.ShowWidgetScaleAnimation(_widget.Object, 2, 0.4f);
        Host.Run(1);
        Assert.Equal((1, Vector3.One), (stampCount, _widget.Transform.LocalScale));
    }

    [Fact]
    public void An_effect_is_in_front_of_its_widget_until_it_ends()
    {
        Files.Add("fx/spark.xml", "<template><sphere/></template>");
        var effect = Screens.PlayFX(_widget, "fx/spark", 0.5f)!;

        Assert.Equal(_widget.RenderQueue + 1, effect.NeedInChildren<Renderer>().RenderQueue);
        Assert.Equal(_widget.Object.Layer, effect.Layer);
        // Runs just past the lifetime of 0.5 seconds given to PlayFX.
        Host.Run(0.6f);
        Assert.True(effect.IsDestroyed);
        Assert.Null(Screens.PlayFX(_widget, "fx/none"));
    }

    [Fact]
    public void Too_little_money_shows_a_message_and_resources_have_icons()
    {
        DefineScreen("AutoHiddenMessageUI", "type='TOP'");
        GlobalManager.main_actor = new SceneObject("player");
        // Exactly 10 is enough for a price of 10 and opens no message; 11 is one too many and
        // opens it.
        GlobalManager.main_actor.AddComponent<PropController>().SetInt("money", 10);

        Assert.True(UIMgr.CheckHaveMoney(10));
        Assert.True(UIMgr.CheckHaveDiamond(0));
        Assert.False(Screens.IsUIActive("AutoHiddenMessageUI"));
        Assert.False(UIMgr.CheckHaveMoney(11));
        Assert.True(Screens.IsUIActive("AutoHiddenMessageUI"));
        Assert.Equal(("Icon_diamond", ""), (UIMgr.GetResourceIcon("diamond"), UIMgr.GetResourceIcon("no")));
    }
}
