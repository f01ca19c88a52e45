/*
 * Feeds fingers, wheel, pointer and keys into the gesture components and records their callbacks
 * as short texts, which are compared in order at the end. The components read input once per
 * frame, so frames must run between two inputs for both to be noticed. XTouchScale changes a
 * number, XTouchScaleForDistance moves between two positions, and XJoystick turns a drag or a key
 * into a direction.
 */
using System.Numerics;
using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class GestureTests : WidgetTreeTest
{
    private readonly List<string> _calls = [];

    [Fact]
    public void Two_fingers_and_the_wheel_change_a_scale()
    {
        var pinch = Make("""
            <widget width="640" height="1024">
              <XTouchScale minScale="1" maxScale="3" isUseMouseWheel="true"/>
            </widget>
            """).Need<XTouchScale>();
        pinch.SetCb(new XUIEventCallback(null, parameters => _calls.Add($"{parameters.GetFloat("scale"):0.##}")));
        // Moving the fingers apart by half the desktop's height brings the scale to its maximum, and half of that
        // distance brings it halfway there. The first frame with two fingers only measures their distance.
        var fullDistance = (int)UIMgr.desktopFullSize.Y / 2;
        pinch.CurScale = 2;
        PlaceFingers(100);
        PlaceFingers(100 + fullDistance / 2);
        PlaceFingers(100 + fullDistance / 2);
        PlaceFingers(100);
        PlaceFingers(null);
        InputState.Current.TurnWheel(new Vector2(0, 1));
        RunFrames(2);
        // Spreading goes halfway from 2 to the maximum 3, and closing goes halfway from 2.5 to the
        // minimum 1. One wheel step covers a quarter of the rest: 1.75 + 1.25 / 4 is about 2.06.
        // The repeated distance reports nothing.
        Assert.Equal(["2.5", "1.75", "2.06"], _calls);
    }

    [Fact]
    public void Pinching_moves_a_position_between_two_limits_and_reports_its_end()
    {
        var pinch = Make("""
            <widget width="640" height="1024">
              <XTouchScaleForDistance minPos="0,0,-10" maxPos="0,0,-20" isUseMouseWheel="true"/>
            </widget>
            """).Need<XTouchScaleForDistance>();
        RunFrames();
        pinch.SetCb(position => _calls.Add($"{position.Z:0.#}"), () => _calls.Add("end"));
        pinch.SetCurrentPosition(new Vector3(0, 0, -15));
        PlaceFingers(100);
        PlaceFingers(100 - 50);
        PlaceFingers(null);
        RunFrames(3);
        var camera = new SceneObject();
        camera.Transform.LocalPosition = new Vector3(0, 0, -12);
        pinch.SetCurrentPoint(camera);
        InputState.Current.TurnWheel(new Vector2(0, -0.25f));
        RunFrames(3);
        // Closing the fingers moves toward maxPos, by a share of the 5 units left between -15 and
        // -20. A quarter of a wheel step covers a sixteenth of the 8 units from -12 to -20, which
        // gives -12.5. Both the pinch and the wheel finish with an "end".
        Assert.Equal([$"{-15 - 5 * 50f / ((int)UIMgr.desktopFullSize.Y / 2):0.#}", "end", "-12.5", "end"], _calls);
    }

    [Fact]
    public void A_joystick_appears_during_a_drag_and_reports_its_direction()
    {
        var joystick = Make("""
            <widget width="640" height="1024" left="0" top="0">
              <widget name="joystick" width="200" height="200">
                <widget name="border" width="200" height="200"/>
                <widget name="centerBtn" width="80" height="80"/>
              </widget>
              <XJoystick/>
              <TouchArea/>
            </widget>
            """).Need<XJoystick>();
        joystick.SetCb(
            new XUIEventCallback(null, parameters => _calls.Add($"{joystick.dir.X:0.#} {joystick.dir.Z:0.#}")));
        var (events, pixelsPerUnit) = (PointerEvents.Current, UIRoot.Current!.PixelsPerUnit);
        // Without a threshold the first movement already counts as a drag.
        events.DragThreshold = 0;
        // No click is expected in the list, because a drag must not end as one.
        events.Clicked += _ => _calls.Add("click");
        events.Move(new Vector2(200, 200));
        events.Press();
        events.Move(new Vector2(200, 200) + new Vector2(50, 0) * pixelsPerUnit);
        Assert.True(joystick.Object.Need("joystick").ActiveSelf);
        RunFrames();
        events.Move(new Vector2(200, 200) + new Vector2(50, 900) * pixelsPerUnit);
        RunFrames();
        events.Move(new Vector2(200, 200) + new Vector2(50, 0) * pixelsPerUnit);
        events.Release();
        Assert.False(joystick.Object.Need("joystick").ActiveSelf);
        RunFrames();
        InputState.Current.Press(Key.A);
        RunFrames(2);
        // 50 units are half of the border's radius of 100, hence 0.5. The far point is cut to
        // length 1, which leaves 50 / 901, shown as 0.1, for X. The last move and the release fall
        // into the same frame, so only the zero is reported. Key A then points left.
        Assert.Equal(["0.5 0", "0.1 1", "0 0", "-1 0"], _calls);

        InputState.Current.Release(Key.A);
        events.Press();
        events.Move(new Vector2(400, 200));
        // The joystick is switched off during the drag and misses the release, so it must drop the
        // direction itself or it would stay pushed.
        joystick.Object.SetActive(false);
        events.Release();
        joystick.Object.SetActive(true);
        RunFrames(2);
        Assert.Equal(Vector3.Zero, joystick.dir);
    }

    /// <summary>
    /// Puts two fingers on the window at the given distance in pixels, or lifts both if the distance is null.
    /// </summary>
    private void PlaceFingers(int? distance)
    {
        var events = PointerEvents.Current;
        events.MoveFinger(1, distance is null ? null : new Vector2(100, 100));
        events.MoveFinger(2, distance is { } pixels ? new Vector2(100 + pixels, 100) : null);
        // A frame has to see each placement before the next one replaces it.
        RunFrames();
    }
}
