using Raylib_cs;

namespace Movra.Engine.Input;

/// <summary>
/// Fetches the window's events. The library keeps only the last state of a button, so a tap on a touchpad, which begins
/// and ends between two frames, would leave no trace. But each event of the primary button also overwrites the state of
/// the first finger: a finger that is put down before the events and is gone after them tells of the tap.
/// </summary>
internal static class WindowEvents
{
    private const uint FingerUp = 14;
    private const uint FingerDown = 15;

    /// <summary>The primary button went down and up again within the last events.</summary>
    public static bool HadTap { get; private set; }

    public static void Poll()
    {
        var wasDown = IsDown;
        Raylib.PlayAutomationEvent(new AutomationEvent { Type = FingerDown });
        Raylib.PollInputEvents();
        HadTap = !wasDown && !IsDown;
        Raylib.PlayAutomationEvent(new AutomationEvent { Type = FingerUp });
    }

    /// <summary>The primary button or the first finger.</summary>
    private static bool IsDown => Raylib.IsMouseButtonDown(MouseButton.Left);
}
