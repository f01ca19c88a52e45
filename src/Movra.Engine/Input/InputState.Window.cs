using System.Numerics;
using Movra.Engine.Drawing;
using Raylib_cs;

namespace Movra.Engine.Input;

public sealed partial class InputState
{
    private static readonly Key[] s_keys = Enum.GetValues<Key>()[1..];

    /// <summary>The system's clipboard; without a window, one of the program's own.</summary>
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

    /// <summary>The player has gone to another window, which lets go of every button.</summary>
    internal bool LostFocus => WindowHost.Current != null && !IsScripted && WindowEvents.LostFocus;

    private void ReadWindow()
    {
        var toPixels = (float)Raylib.GetRenderWidth() / Math.Max(1, Raylib.GetScreenWidth());
        // A stroke that began within a slow frame begins here where it did, and goes on in the next frame.
        var isStroke = WindowEvents.Stroke.Length() >= 1;
        var mouse = (Raylib.GetMousePosition() - (isStroke ? WindowEvents.Stroke : Vector2.Zero)) * toPixels;
        MovePointer(new Vector2(mouse.X, Raylib.GetRenderHeight() - mouse.Y));
        TurnWheel(Raylib.GetMouseWheelMoveV());
        if (Raylib.IsFileDropped() && Raylib.GetDroppedFiles() is [var file, ..])
            DropFile(file);
        if (WindowEvents.HadTap || isStroke)
            Press(PointerButton.Primary);
        for (var button = PointerButton.Primary; button <= PointerButton.Middle; button++)
            if (!isStroke || button != PointerButton.Primary)
                Follow(Buttons + (int)button, Raylib.IsMouseButtonDown((MouseButton)button));

        // The queue also has keys that were let go again within the frame.
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            if (key is <= 0 or >= Buttons)
                continue;
            Follow(key, isDown: false);
            Follow(key, isDown: true);
        }
        foreach (var key in s_keys)
        {
            Follow((int)key, Raylib.IsKeyDown((KeyboardKey)key));
            if (Raylib.IsKeyPressedRepeat((KeyboardKey)key))
                _coming.Add(((int)key, Flags.Repeated));
        }
        Span<char> units = stackalloc char[2];
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            if (System.Text.Rune.TryCreate(letter, out var rune))
                Type(units[..rune.EncodeToUtf16(units)]);
    }

    private void Follow(int code, bool isDown) => _coming.Add((code, isDown ? Flags.Pressed : Flags.Released));
}
