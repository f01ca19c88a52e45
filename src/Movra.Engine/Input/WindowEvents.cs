using System.Numerics;
using Raylib_cs;

namespace Movra.Engine.Input;

/// <summary>
/// Fetches the window's events. The library keeps only the last state of a button, so a tap on a touchpad, which begins
/// and ends between two frames, would leave no trace. But each event of the primary button also overwrites the state of
/// the first finger: a finger that is put down before the events and is gone after them tells of the tap. Where it began
/// is known to the library's gestures only.
/// </summary>
internal static class WindowEvents
{
    private const uint FingerUp = 14;
    private const uint FingerDown = 15;
    private const uint GestureChange = 17;

    /// <summary>The primary button went down and up again within the last events.</summary>
    public static bool HadTap { get; private set; }

    /// <summary>How far the pointer has gone since the primary button went down within the last events.</summary>
    public static Vector2 Stroke { get; private set; }

    /// <summary>The player has gone to another window within the last events.</summary>
    public static bool LostFocus { get; private set; }

    public static void Poll()
    {
        var (wasDown, hadFocus) = (IsDown, (bool)Raylib.IsWindowFocused());
        Raylib.PlayAutomationEvent(new AutomationEvent { Type = FingerDown });
        Raylib.PollInputEvents();
        var hasFocus = (bool)Raylib.IsWindowFocused();
        LostFocus = hadFocus && !hasFocus;
        // A button that was held as the player left ends here too, and would look like a tap.
        HadTap = !wasDown && !IsDown && hasFocus;
        Raylib.PlayAutomationEvent(new AutomationEvent { Type = FingerUp });
        Stroke = !wasDown && (HadTap || IsDown) ? ReadStroke() : Vector2.Zero;
    }

    /// <summary>The way is measured from each press on, but only told during a drag.</summary>
    private static unsafe Vector2 ReadStroke()
    {
        var drag = new AutomationEvent { Type = GestureChange };
        drag.Params[0] = (int)Gesture.Drag;
        Raylib.PlayAutomationEvent(drag);
        var way = Raylib.GetGestureDragVector() * new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        Raylib.PlayAutomationEvent(new AutomationEvent { Type = GestureChange });
        return way;
    }

    /// <summary>The primary button or the first finger.</summary>
    private static bool IsDown => Raylib.IsMouseButtonDown(MouseButton.Left);
}
