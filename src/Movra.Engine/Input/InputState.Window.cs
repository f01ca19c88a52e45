using System.Numerics;
using Movra.Engine.Drawing;
using Raylib_cs;

namespace Movra.Engine.Input;

public sealed partial class InputState
{
    private static readonly Key[] s_keys = Enum.GetValues<Key>()[1..];

    /// <summary>The text in the system's clipboard. Without a window, the program has its own clipboard.</summary>
    public string Clipboard
    {
        get => GameHost.Current.HasWindow ? Raylib.GetClipboardText_() : _clipboard;
        set
        {
            if (GameHost.Current.HasWindow)
                Raylib.SetClipboardText(value);
            else
                _clipboard = value;
        }
    }

    /// <summary>Whether the window has just lost the focus, which releases all buttons.</summary>
    internal bool LostFocus => WindowHost.Current != null && !IsScripted && WindowEvents.LostFocus;

    private void ReadWindow()
    {
        var pixelsPerUnit = (float)Raylib.GetRenderWidth() / Math.Max(1, Raylib.GetScreenWidth());
        // If the primary button was pressed during a slow frame, subtracts the pointer's movement since then, because
        // the press has to take effect where it happened. The next frame uses the current position.
        var hasMoved = WindowEvents.MovementSincePress.Length() >= 1;
        var mouse =
            (Raylib.GetMousePosition() - (hasMoved ? WindowEvents.MovementSincePress : Vector2.Zero)) * pixelsPerUnit;
        MovePointer(new Vector2(mouse.X, Raylib.GetRenderHeight() - mouse.Y));
        TurnWheel(Raylib.GetMouseWheelMoveV());
        if (Raylib.IsFileDropped() && Raylib.GetDroppedFiles() is [var file, ..])
            DropFile(file);
        if (WindowEvents.HadTap || hasMoved)
            Press(PointerButton.Primary);
        for (var button = PointerButton.Primary; button <= PointerButton.Middle; button++)
            if (!hasMoved || button != PointerButton.Primary)
                QueueState(FirstButton + (int)button, Raylib.IsMouseButtonDown((MouseButton)button));

        // Also reads Raylib's queue, which contains keys that were released again within the frame.
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            if (key is <= 0 or >= FirstButton)
                continue;
            QueueState(key, isDown: false);
            QueueState(key, isDown: true);
        }
        foreach (var key in s_keys)
        {
            QueueState((int)key, Raylib.IsKeyDown((KeyboardKey)key));
            if (Raylib.IsKeyPressedRepeat((KeyboardKey)key))
                _pendingChanges.Add(((int)key, Flags.Repeated));
        }
        Span<char> utf16 = stackalloc char[2];
        for (var codePoint = Raylib.GetCharPressed(); codePoint != 0; codePoint = Raylib.GetCharPressed())
            if (System.Text.Rune.TryCreate(codePoint, out var rune))
                Type(utf16[..rune.EncodeToUtf16(utf16)]);
    }

    private void QueueState(int code, bool isDown) =>
        _pendingChanges.Add((code, isDown ? Flags.Pressed : Flags.Released));
}
