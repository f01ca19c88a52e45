/*
 * Checks how UIMgr converts and corrects positions on a 640 by 1024 desktop whose origin is the
 * centre. The tests place widgets under the UI root through the Widget helper, call one placing or
 * converting method, and compare the outcome in desktop units. World results are divided by Unit
 * first, so 0.625 in the UI world is 320 on the desktop.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class PlacingTests : ScreenTest
{
    // The view is 2 high and 1.25 wide: a unit is 1/512.
    private const float Unit = 1 / 512f;

    /// <summary>
    /// The right and bottom edges keep a margin of 51.2 units, a tenth of the 512 units from centre
    /// to top, while the left and top edges keep none. A popup 100 wide at x 400 thus ends at 320 -
    /// 50 - 51.2 = 218.8, but one at -400 ends at -270.
    /// </summary>
    [Theory]
    [InlineData(100, 100, 100, 100)]
    [InlineData(400, 0, 320 - 50 - 51.2f, 0)]
    [InlineData(-400, 0, -320 + 50, 0)]
    [InlineData(0, 600, 0, 512 - 40)]
    [InlineData(0, -600, 0, -512 + 40 + 51.2f)]
    public void Popup_that_sticks_out_moves_into_the_window(float x, float y, float expectedX, float expectedY)
    {
        var popup = Widget("popup", 100, 80, x, y);
        UIMgr.EnsureUIInDesktop(popup.Object);

        Assert.Equal(expectedX, popup.Transform.LocalPosition.X, 0.1f);
        Assert.Equal(expectedY, popup.Transform.LocalPosition.Y, 0.1f);
    }

    [Theory]
    [InlineData(200, 300, 200 - 20 - 50, 300 - 20 - 40)]
    [InlineData(-200, 300, -200 + 20 + 50, 300 - 20 - 40)]
    [InlineData(200, -300, 200 - 20 - 50, -300 + 20 + 40)]
    [InlineData(-200, -300, -200 + 20 + 50, -300 + 20 + 40)]
    public void Hint_opens_beside_its_widget_towards_the_middle(float x, float y, float expectedX, float expectedY)
    {
        var hint = Widget("hint", 100, 80, 0, 0);
        // With a corner pivot the hint's position isn't its centre, so the expected centre is
        // compared with the midpoint of two opposite world corners.
        hint.Pivot = Pivot.TopLeft;
        UIMgr.SetWidgetPosNearRef(hint, Widget("button", 40, 40, x, y));

        var center = UIMgr.UIWorldPosToDesktopPos((hint.WorldCorners[0] + hint.WorldCorners[2]) / 2);
        Assert.Equal(expectedX, center.X, 0.1f);
        Assert.Equal(expectedY, center.Y, 0.1f);
    }

    [Fact]
    public void Places_are_found_in_window_desktop_and_scene()
    {
        Assert.Equal(new Vector2(640, 1024), UIMgr.desktopFullSize);
        // Pixels count from the bottom left, so (640, 0) is the bottom right corner, half a
        // desktop away from the centre on both axes.
        Near(new Vector3(320, -512, 0), UIMgr.ScreenPosToDesktopPos(new Vector2(640, 0)));
        Near(new Vector3(0.625f, 1, 0), new Vector3(UIMgr.screenRect.Z, UIMgr.screenRect.W, 0));

        var camera = GlobalManager.mainCamera!;
        var point = camera.Transform.Position + camera.Transform.Forward * 10 + camera.Transform.Up;
        var shown = UIMgr.WorldPosToUIWorldPos(point);
        Assert.True(shown.Y > 0);
        Near(UIMgr.WorldPosToDesktopPos(point), new Vector3(shown.X, shown.Y, 0) / Unit);

        var button = Widget("button", 40, 20, 100, 50);
        // The top right corner of the 40 by 20 button at (100, 50) is (100 + 20, 50 + 10).
        Near(new Vector3(120, 60, 0), new Vector3(UIMgr.GetTipPopPosition(button.Object, Pivot.TopRight), 0) / Unit);
    }

    [Fact]
    public void Wide_layout_and_narrow_window_leave_screens_their_room()
    {
        Host.Application.SetScreenSize(300, 300);
        // A square window gives 1024 by 1024 in either orientation, so neither side drops below
        // the 640 by 1024 of the upright desktop.
        Assert.Equal(new Vector2(1024, 1024), UIMgr.desktopFullSize);
        Screens.SetScreenOrientation(false);
        Assert.Equal(new Vector2(1024, 1024), UIMgr.desktopFullSize);
        Host.Application.SetScreenSize(1024, 640);
        Assert.Equal(new Vector2(1024, 640), UIMgr.desktopFullSize);
    }

    private static Widget Widget(string name, int width, int height, float x, float y)
    {
        var widget = WidgetTree.AddWidget<Widget>(GlobalManager.uiRoot, name);
        (widget.Width, widget.Height) = (width, height);
        widget.Transform.LocalPosition = new Vector3(x, y, 0);
        return widget;
    }

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{expected} / {actual}");
}
