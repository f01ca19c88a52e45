using System.Numerics;
using Movra.Engine.Input;
using Movra.Engine.Physics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>
/// Tests clicks on scene objects and on the names below icons, objects that follow others, and missing children.
/// </summary>
public class MiscellaneousWidgetTests : WidgetTreeTest
{
    [Theory]
    [InlineData("<widget/>", 1)]
    [InlineData("""<button image="x" width="300" height="300"/>""", 0)]
    public void Scene_objects_receive_clicks_unless_a_widget_covers_them(string coverXml, int clicks)
    {
        var camera = GlobalManager.mainCamera!;
        var monster = new SceneObject("monster") { Layer = Layers.Get("XObject") };
        monster.SetPosition(camera.ViewportToWorld(new Vector3(0.5f, 0.5f, 10)));
        monster.AddComponent<BoxCollider>();
        var clicked = new List<SceneObject?>();
        monster.AddComponent<XClickObject3D>().CallBack = parameters => clicked.Add(parameters.GetSceneObject("obj"));
        Make(coverXml);

        var input = InputState.Current;
        input.MovePointer(new Vector2(camera.PixelWidth, camera.PixelHeight) / 2);
        input.Press(PointerButton.Primary);
        RunFrames();
        input.Release(PointerButton.Primary);
        RunFrames();

        Assert.Equal(Enumerable.Repeat(monster, clicks), clicked);
    }

    [Fact]
    public void Followers_keep_up_with_their_target_and_stay_when_it_is_destroyed()
    {
        var root = Make("""
            <object><object name="target"/><object name="beside"><FlowTargetPosition m_target="target" offset_y="2"/></object>
              <object name="on"><ModelFollowUI m_target="target" m_scale="3"/></object></object>
            """);
        var (target, followerAbove, scaledFollower) = (root.Need("target"), root.Need("beside"), root.Need("on"));
        target.SetPosition(new Vector3(1, 1, 0));
        RunFrames();
        EngineObject.Destroy(target);
        RunFrames(2);
        Assert.Equal(0, Vector3.Distance(new Vector3(1, 3, 0), followerAbove.GetPosition()), 0.001f);
        Assert.Equal(0, Vector3.Distance(new Vector3(1, 1, 0), scaledFollower.GetPosition()), 0.001f);
        Assert.Equal(new Vector3(3), scaledFollower.Transform.LocalScale);
    }

    [Fact]
    public void A_missing_child_that_a_component_needs_is_logged()
    {
        Make("""
            <widget name="ScreenShotTemplate"><XResAndProgress/><widget name="ui">
              <sprite name="FullScreenBG"/><sprite name="BG"><picture name="WatchTowerBG"/></sprite>
              <widget name="TitleBG"><sprite name="Close"/><label name="title"/><sprite name="line"/></widget>
              <widget name="CurEffect"><sprite name="Line1"/></widget></widget></widget>
            """);
        Assert.Contains(Logged, line => line.Text.Contains("has no child ui/CurEffect/EffectLabel"));
    }

    [Theory]
    [InlineData("iconbtn")]
    [InlineData("barbutton")]
    [InlineData("loverway")]
    public void Tapping_the_name_below_an_icon_taps_the_icon(string elementName)
    {
        var button = Make(
            $"""<widget width="300" height="300"><{elementName} text="Name" center="0" middle="0"/></widget>""")
            .Children[0];
        var labelCorners = button.NeedInChildren<Label>().WorldCorners;
        Assert.Same(button, PointerEvents.Current.Pick(PixelOf((labelCorners[0] + labelCorners[2]) / 2), out _));
    }
}
