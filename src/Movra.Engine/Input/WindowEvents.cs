using System.Numerics;
using Raylib_cs;

namespace Movra.Engine.Input;

/// <summary>
/// Processes the window's events and detects short taps. Raylib keeps only the last state of a button, so a tap on a
/// touchpad that begins and ends between two frames would be lost. To detect it, <see cref="Poll"/> first puts a
/// simulated finger on the screen and then processes the events. Each event of the primary button overwrites the state
/// of this finger. So if the finger is up afterwards, the button has been released, and there was a tap.
/// </summary>
internal static class WindowEvents
{
    private const uint FingerUp = 14;
    private const uint FingerDown = 15;
    private const uint GestureChange = 17;

    /// <summary>Whether the primary button was pressed and released since the last frame.</summary>
    public static bool HadTap { get; private set; }

    /// <summary>
    /// How far the pointer has moved since the primary button was pressed. Zero unless the button was pressed since the
    /// last frame.
    /// </summary>
    public static Vector2 MovementSincePress { get; private set; }

    /// <summary>Whether the window has lost the focus since the last frame.</summary>
    public static bool LostFocus { get; private set; }

    public static void Poll()
    {
        var (wasDown, hadFocus) = (IsDown, (bool)Raylib.IsWindowFocused());
        Raylib.PlayAutomationEvent(new AutomationEvent { Type = FingerDown });
        Raylib.PollInputEvents();
        var hasFocus = (bool)Raylib.IsWindowFocused();
        LostFocus = hadFocus && !hasFocus;
        // A button that is held when the window loses the focus is also released, which must not count as a tap.
        HadTap = !wasDown && !IsDown && hasFocus;
        Raylib.PlayAutomationEvent(new AutomationEvent { Type = FingerUp });
        MovementSincePress = !wasDown && (HadTap || IsDown) ? ReadMovement() : Vector2.Zero;
    }

    /// <summary>
    /// Returns how far the pointer has moved since the button was pressed. Raylib always measures this but returns it
    /// only during a drag, so a drag is simulated.
    /// </summary>
    private static unsafe Vector2 ReadMovement()
    {
        var drag = new AutomationEvent { Type = GestureChange };
        drag.Params[0] = (int)Gesture.Drag;
        Raylib.PlayAutomationEvent(drag);
        var distance = Raylib.GetGestureDragVector() * new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        Raylib.PlayAutomationEvent(new AutomationEvent { Type = GestureChange });
        return distance;
    }

    /// <summary>Whether the primary button or the first finger is down.</summary>
    private static bool IsDown => Raylib.IsMouseButtonDown(MouseButton.Left);
}
