/*
 * Tests where popups, hints and tips are placed, and how positions convert between window pixels,
 * desktop units and world units. Desktop positions have their origin in the middle of the window,
 * so 640 x 1024 units reach from -320 to 320 and from -512 to 512. Widgets made by CreateWidget
 * lie directly below the UI root, so their local positions can be compared with desktop positions.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class WidgetPlacementTests : ScreenTest
{
    // The size of a desktop unit in world units: the camera's view is 2 world units and 1024 desktop units high.
    private const float DesktopUnit = 1 / 512f;

    /// <summary>
    /// The limit is the window edge less half the popup, 50 or 40 units. On the right and at the
    /// bottom another 51.2 units stay free: 320 - 50 - 51.2 = 218.8. The first popup fits and must
    /// not move.
    /// </summary>
    [Theory]
    [InlineData(100, 100, 100, 100)]
    [InlineData(400, 0, 320 - 50 - 51.2f, 0)]
    [InlineData(-400, 0, -320 + 50, 0)]
    [InlineData(0, 600, 0, 512 - 40)]
    [InlineData(0, -600, 0, -512 + 40 + 51.2f)]
    public void A_popup_that_sticks_out_moves_into_the_window(float x, float y, float expectedX, float expectedY)
    {
        var popup = CreateWidget("popup", 100, 80, x, y);
        UIMgr.EnsureUIInDesktop(popup.Object);

        Assert.Equal(expectedX, popup.Transform.LocalPosition.X, 0.1f);
        Assert.Equal(expectedY, popup.Transform.LocalPosition.Y, 0.1f);
    }

    /// <summary>
    /// On both axes the hint moves towards the middle by half of each widget, so that the two touch
    /// at a corner: for the button at 200, 300 its centre is 200 - 20 - 50 = 130 and 300 - 20 - 40
    /// = 240.
    /// </summary>
    [Theory]
    [InlineData(200, 300, 200 - 20 - 50, 300 - 20 - 40)]
    [InlineData(-200, 300, -200 + 20 + 50, 300 - 20 - 40)]
    [InlineData(200, -300, 200 - 20 - 50, -300 + 20 + 40)]
    [InlineData(-200, -300, -200 + 20 + 50, -300 + 20 + 40)]
    public void Hint_opens_beside_its_widget_towards_the_middle(float x, float y, float expectedX, float expectedY)
    {
        var hint = CreateWidget("hint", 100, 80, 0, 0);
        hint.Pivot = Pivot.TopLeft;
        UIMgr.SetWidgetPosNearRef(hint, CreateWidget("button", 40, 40, x, y));

        // Measures the centre from two opposite corners, which makes the result independent of the
        // pivot set above.
        var center = UIMgr.UIWorldPosToDesktopPos((hint.WorldCorners[0] + hint.WorldCorners[2]) / 2);
        Assert.Equal(expectedX, center.X, 0.1f);
        Assert.Equal(expectedY, center.Y, 0.1f);
    }

    [Fact]
    public void Positions_convert_between_window_desktop_and_scene()
    {
        Assert.Equal(new Vector2(640, 1024), UIMgr.desktopFullSize);
        // Window pixels start at the bottom left, so the pixel 640, 0 is the bottom right corner
        // of the desktop.
        AssertNear(new Vector3(320, -512, 0), UIMgr.ScreenPosToDesktopPos(new Vector2(640, 0)));
        // Half of the window in world units: 320 / 512 = 0.625 and 512 / 512 = 1.
        AssertNear(new Vector3(0.625f, 1, 0), new Vector3(UIMgr.screenRect.Z, UIMgr.screenRect.W, 0));

        var camera = GlobalManager.mainCamera!;
        // A point 10 units ahead of the camera and 1 above its axis, so it must appear above the
        // middle.
        var point = camera.Transform.Position + camera.Transform.Forward * 10 + camera.Transform.Up;
        var uiPosition = UIMgr.WorldPosToUIWorldPos(point);
        Assert.True(uiPosition.Y > 0);
        AssertNear(UIMgr.WorldPosToDesktopPos(point), new Vector3(uiPosition.X, uiPosition.Y, 0) / DesktopUnit);

        var button = CreateWidget("button", 40, 20, 100, 50);
        // The top right corner of the button: 100 + 20 and 50 + 10.
        AssertNear(new Vector3(120, 60, 0),
            new Vector3(UIMgr.GetTipPopPosition(button.Object, Pivot.TopRight), 0) / DesktopUnit);
    }

    [Fact]
    public void The_desktop_keeps_its_minimum_size_in_small_and_wide_windows()
    {
        // In both orientations the longer side of the minimum is 1024, and a square window then
        // needs 1024 units on the other side as well.
        Host.Application.SetScreenSize(300, 300);
        Assert.Equal(new Vector2(1024, 1024), UIMgr.desktopFullSize);
        Screens.SetScreenOrientation(false);
        Assert.Equal(new Vector2(1024, 1024), UIMgr.desktopFullSize);
        Host.Application.SetScreenSize(1024, 640);
        Assert.Equal(new Vector2(1024, 640), UIMgr.desktopFullSize);
    }

    private static Widget CreateWidget(string name, int width, int height, float x, float y)
    {
        var widget = WidgetTree.AddWidget<Widget>(GlobalManager.uiRoot, name);
        (widget.Width, widget.Height) = (width, height);
        widget.Transform.LocalPosition = new Vector3(x, y, 0);
        return widget;
    }

    /// <summary>
    /// Compares by distance, because the conversions go through floating-point matrices and
    /// divisions.
    /// </summary>
    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{expected} / {actual}");
}
