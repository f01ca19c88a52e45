using System.Numerics;
using Movra.Engine.Input;

namespace Movra.Engine.Widgets;

public sealed partial class PointerEvents
{
    private static readonly Key[] s_keys = Enum.GetValues<Key>();

    private SceneObject? _focused;

    /// <summary>The text input that has the keyboard focus, or null.</summary>
    public SceneObject? Focused
    {
        get => _focused is { IsDestroyed: false } ? _focused : null;
        set => FocusOn(value);
    }

    /// <summary>
    /// The object whose <see cref="IKeyReceiver"/> components handle key presses while no text input has the focus.
    /// </summary>
    public SceneObject? KeyReceiver { get; set; }

    private void FocusOn(SceneObject? o)
    {
        var target = o is { IsDestroyed: false } && o.GetComponent<TextInput>() is { IsRunning: true } ? o : null;
        var previous = Focused;
        if (ReferenceEquals(previous, target))
            return;
        _focused = target;
        InputState.Current.IsTyping = target is not null;
        if (previous is not null)
            previous.GetComponent<TextInput>()?.OnFocus(false);
        if (target is not null)
            target.GetComponent<TextInput>()?.OnFocus(true);
    }

    /// <summary>Processes the mouse and keyboard input since the last frame.</summary>
    private void Poll()
    {
        var input = InputState.Current;
        if (input.PointerDelta != Vector2.Zero)
            Move(input.PointerPosition);
        else if (Enabled && !_pointer.IsPressed)
            UpdateHover();
        if (input.LostFocus)
            Cancel();
        if (input.WasPressed(PointerButton.Primary))
            Press();
        if (input.WasReleased(PointerButton.Primary))
            Release();
        Scroll(input.WheelDelta);
        if (!Enabled)
            return;
        if (Focused is { } focused)
            focused.GetComponent<TextInput>()?.HandleInput(input);
        else if (KeyReceiver is { IsDestroyed: false } receiver)
            foreach (var key in s_keys)
                if (key != Key.None && input.WasPressed(key))
                    Send<IKeyReceiver, Key>(receiver, key, static (r, k) => r.OnKey(k));
    }
}
