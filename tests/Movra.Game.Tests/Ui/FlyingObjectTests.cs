/*
 * Checks copies of widgets that fly to a target on their own screen, and a widget that follows an
 * object of the scene. The flight test runs the same steps for UIFlySceneObject and
 * UIFlySceneObjectList, and compares positions before, during and after the flight.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class FlyingObjectTests : WidgetTreeTest
{
    [Theory]
    [InlineData(2, false)]
    [InlineData(2, true)]
    [InlineData(0, false)]
    public void Copies_fly_to_the_target_one_after_another_and_the_screen_closes(int count, bool isList)
    {
        var rewards = Make("""
            <row name="rewards" left="10" bottom="10">
              <sprite width="40" height="30"/>
              <sprite width="40" height="30"/>
            </row>
            """).Children.Take(count).ToList();
        var positions = rewards.ConvertAll(reward => reward.GetPosition());
        var (target, callbackCount) = (GlobalManager.uiRoot.Transform.TransformPoint(new Vector3(100, 200, 0)), 0);

        // Both methods have the same parameters, so one delegate can stand for either.
        Action<IReadOnlyList<SceneObject>, Vector3, float, float, StdCallbackFunc?> fly =
            isList ? UIFlySceneObjectList.FlyToClone : UIFlySceneObject.FlyToClone;
        fly(rewards, target, 0.5f, 0.3f, () => callbackCount++);
        if (count > 0)
        {
            Host.Run(0.25f);
            var copies = UIMgr.instance.GetUI("FlySceneObjectUI")!.Need("ui").Children;
            Assert.Equal((40, 30), (copies[0].Need<Widget>().Width, copies[0].Need<Widget>().Height));
            // The second copy starts after 0.3 seconds, so at 0.25 it still lies on its original
            // while the first is under way.
            Assert.Equal(positions[1], copies[1].GetPosition());
            var progress =
                Vector3.Distance(positions[0], copies[0].GetPosition()) / Vector3.Distance(positions[0], target);
            // The list variant has covered more of the distance at the same moment, hence the
            // separate ranges.
            Assert.InRange(progress, isList ? 0.55f : 0.3f, isList ? 0.85f : 0.55f);
            Assert.Equal(0, callbackCount);
        }
        Host.Run(1);
        Assert.Equal(1, callbackCount);
        // With no rewards the screen may never have been created, so null is accepted as well as
        // inactive.
        Assert.NotEqual(true, UIMgr.instance.GetUI("FlySceneObjectUI")?.ActiveSelf);
        // Only the copies move; the rewards themselves stay where they are.
        Assert.Equal(positions, rewards.ConvertAll(reward => reward.GetPosition()));
    }

    [Fact]
    public void A_widget_stays_above_its_target()
    {
        var target = new SceneObject("target");
        target.SetPosition(GlobalManager.mainCamera!.ViewportToWorld(new Vector3(0.25f, 0.5f, 10)));
        var widget = Make("<widget/>");
        widget.AddComponent<UIFollowTarget>().target = target;
        RunFrames();
        var point = GlobalManager.uiCamera.WorldToViewport(widget.GetPosition());
        Assert.Equal(0.25f, point.X, 3);
        // The scene and the interface have different cameras, so the points are compared as
        // fractions of the view. The widget sits 20 pixels above its target.
        Assert.Equal(0.5f + 20f / GlobalManager.mainCamera!.PixelHeight, point.Y, 3);

        var followerWithoutTarget = Make("<widget/>").AddComponent<UIFollowTarget>();
        RunFrames();
        Assert.False(followerWithoutTarget.Enabled);
    }
}
