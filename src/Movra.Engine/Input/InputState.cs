using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Engine.Input;

/// <summary>
/// The state of the mouse and keyboard in this frame. It is read from the window at the start of each frame. Tests and
/// scripts can call methods such as <see cref="MovePointer"/> instead, which take effect at the start of the next
/// frame.
/// </summary>
public sealed partial class InputState
{
    private const int FirstButton = 512;

    private readonly Flags[] _flags = new Flags[FirstButton + 3];
    private readonly List<int> _changed = [];
    private readonly List<(int Code, Flags Change)> _pendingChanges = [];
    private readonly List<Key> _typed = [];
    private readonly List<char> _text = [];
    private readonly List<char> _pendingText = [];
    private string? _pendingFile;
    private Vector2 _pendingPosition;
    private Vector2 _pendingWheel;
    private string _clipboard = "";
    private int _composedLetters;
    private float _timeSinceLetter;

    public InputState() => GameHost.Current.FrameBegan += BeginFrame;

    [Flags]
    private enum Flags : byte
    {
        Down = 1,
        Pressed = 2,
        Released = 4,
        Repeated = 8,
    }

    public static InputState Current => GameHost.Current.GetService<InputState>();

    /// <summary>Whether to ignore the real mouse and keyboard, so that only a script controls the game.</summary>
    public bool IsScripted { get; set; }

    /// <summary>Whether a text field has the keyboard focus, so that keys control nothing else.</summary>
    public bool IsTyping { get; set; }

    /// <summary>
    /// Whether the window also reports keys that are used by an input method, such as one for Chinese. On X11, only the
    /// environment variable XMODIFIERS shows whether there is an input method.
    /// </summary>
    public bool HasInputMethod { get; set; } = OperatingSystem.IsMacOS()
        || Environment.GetEnvironmentVariable("XMODIFIERS") is not (null or "" or "@im=none");

    /// <summary>Position in pixels from the window's lower left corner.</summary>
    public Vector2 PointerPosition { get; private set; }

    /// <summary>Movement in pixels since the last frame.</summary>
    public Vector2 PointerDelta { get; private set; }

    /// <summary>Steps that the wheel was turned since the last frame. Right and up are positive.</summary>
    public Vector2 WheelDelta { get; private set; }

    /// <summary>The characters typed in this frame, according to the keyboard's layout.</summary>
    public IReadOnlyList<char> Text => _text;

    /// <summary>
    /// The keys for which <see cref="WasTyped"/> is true, in order. A key that was pressed twice in this frame appears
    /// twice.
    /// </summary>
    public IReadOnlyList<Key> TypedKeys => _typed;

    /// <summary>Path of the file that was dropped on the window in this frame, or null.</summary>
    public string? DroppedFile { get; private set; }

    /// <summary>
    /// The mouse as a touch, while its primary button is down and in the frame in which it is released.
    /// </summary>
    public Touch? Touch => _flags[FirstButton] == 0 ? null : new Touch(
        WasPressed(PointerButton.Primary) ? TouchPhase.Began
        : !IsDown(PointerButton.Primary) ? TouchPhase.Ended
        : PointerDelta != Vector2.Zero ? TouchPhase.Moved
        : TouchPhase.Stationary,
        PointerPosition,
        PointerDelta);

    /// <summary>Whether the player pressed Escape, which replaces a phone's back key.</summary>
    public bool WasBackPressed => WasPressed(Key.Escape);

    public bool IsShiftDown => WasHeld(Key.LeftShift) || WasHeld(Key.RightShift);

    /// <summary>
    /// Whether the key for shortcuts such as copy and paste is down: Command on a Mac, otherwise Control.
    /// </summary>
    public bool IsCommandDown => OperatingSystem.IsMacOS()
        ? WasHeld(Key.LeftSuper) || WasHeld(Key.RightSuper)
        : WasHeld(Key.LeftControl) || WasHeld(Key.RightControl);

    public bool IsDown(Key key) => Has((int)key, Flags.Down);

    public bool WasPressed(Key key) => Has((int)key, Flags.Pressed);

    public bool WasReleased(Key key) => Has((int)key, Flags.Released);

    /// <summary>Whether a key was pressed in this frame, or is held long enough to repeat.</summary>
    public bool WasTyped(Key key) => Has((int)key, Flags.Pressed | Flags.Repeated);

    public bool IsDown(PointerButton button) => Has(FirstButton + (int)button, Flags.Down);

    public bool WasPressed(PointerButton button) => Has(FirstButton + (int)button, Flags.Pressed);

    public bool WasReleased(PointerButton button) => Has(FirstButton + (int)button, Flags.Released);

    /// <summary>
    /// Returns a value from -1 to 1: "Horizontal" and "Vertical" from the arrow keys or WASD, "Mouse ScrollWheel" from
    /// the wheel. Any other name returns 0.
    /// </summary>
    public float GetAxis(string name) => name switch
    {
        "Horizontal" => ReadAxis(Key.Left, Key.A, Key.Right, Key.D),
        "Vertical" => ReadAxis(Key.Down, Key.S, Key.Up, Key.W),
        "Mouse ScrollWheel" => Math.Clamp(WheelDelta.Y, -1, 1),
        _ => 0,
    };

    public void MovePointer(Vector2 pixel) => _pendingPosition = pixel;

    public void TurnWheel(Vector2 steps) => _pendingWheel += steps;

    public void Press(PointerButton button) => _pendingChanges.Add((FirstButton + (int)button, Flags.Pressed));

    public void Release(PointerButton button) => _pendingChanges.Add((FirstButton + (int)button, Flags.Released));

    public void Press(Key key) => _pendingChanges.Add(((int)key, Flags.Pressed));

    public void Release(Key key) => _pendingChanges.Add(((int)key, Flags.Released));

    public void Type(ReadOnlySpan<char> text) => _pendingText.AddRange(text);

    public void DropFile(string path) => _pendingFile = path;

    private bool Has(int code, Flags flags) => (_flags[code] & flags) != 0;

    /// <summary>
    /// Whether a key was down at any time in this frame, even if it was released before the frame's end.
    /// </summary>
    private bool WasHeld(Key key) => Has((int)key, Flags.Down | Flags.Pressed | Flags.Released);

    private float ReadAxis(Key negative, Key alternativeNegative, Key positive, Key alternativePositive) =>
        IsTyping ? 0
        : (IsDown(positive) || IsDown(alternativePositive) ? 1 : 0)
            - (IsDown(negative) || IsDown(alternativeNegative) ? 1 : 0);

    private void BeginFrame()
    {
        if (WindowHost.Current != null && !IsScripted)
            ReadWindow();
        DroppedFile = _pendingFile;
        _pendingFile = null;
        foreach (var code in _changed)
            _flags[code] &= Flags.Down;
        _changed.Clear();
        _typed.Clear();
        foreach (var (code, change) in _pendingChanges)
        {
            ref var flags = ref _flags[code];
            var isChange = change switch
            {
                Flags.Pressed => (flags & Flags.Down) == 0,
                Flags.Released => (flags & Flags.Down) != 0,
                _ => true,
            };
            if (!isChange)
                continue;
            flags |= change;
            if (change != Flags.Repeated)
                flags ^= Flags.Down;
            _changed.Add(code);
            if (code < FirstButton && change != Flags.Released)
                _typed.Add((Key)code);
        }
        _pendingChanges.Clear();
        _text.Clear();
        _text.AddRange(_pendingText);
        _pendingText.Clear();
        IgnoreInputMethodKeys();
        PointerDelta = _pendingPosition - PointerPosition;
        PointerPosition = _pendingPosition;
        (WheelDelta, _pendingWheel) = (_pendingWheel, Vector2.Zero);
    }

    /// <summary>
    /// Ignores keys that belong to an input method. If letters were pressed but no text arrives, the player is probably
    /// composing a word, as in Chinese, and uses the other keys to correct or choose it. Ordinary text arrives within a
    /// few frames.
    /// </summary>
    private void IgnoreInputMethodKeys()
    {
        _timeSinceLetter += Math.Min(GameHost.Current.Clock.RealDelta, 0.02f);
        if (!HasInputMethod || !IsTyping || LostFocus || _text.Count > 0)
        {
            _composedLetters = 0;
            return;
        }
        var isShortcut = IsCommandDown || WasHeld(Key.LeftControl) || WasHeld(Key.LeftAlt) || WasHeld(Key.RightAlt);
        for (var i = 0; i < _typed.Count; i++)
        {
            var key = _typed[i];
            if (key is >= Key.A and <= Key.Z && !isShortcut && _composedLetters++ == 0)
                _timeSinceLetter = 0;
            if (key < Key.Escape || _composedLetters == 0 || _timeSinceLetter < 0.15f)
                continue;
            _composedLetters = key is Key.Enter or Key.Escape ? 0 : key == Key.Backspace
                ? _composedLetters - 1 : _composedLetters;
            _flags[(int)key] &= ~Flags.Pressed;
            _typed.RemoveAt(i--);
        }
    }
}
