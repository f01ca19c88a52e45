using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Engine.Input;

/// <summary>
/// The mouse and the keyboard as they are in this frame. A window fills it at the start of each frame; tests and
/// scripts do so with the calls at its end, which take effect at the start of the next one.
/// </summary>
public sealed partial class InputState
{
    private const int Buttons = 512;

    private readonly Flags[] _flags = new Flags[Buttons + 3];
    private readonly List<int> _changed = [];
    private readonly List<(int Code, Flags Change)> _coming = [];
    private readonly List<Key> _typed = [];
    private readonly List<char> _text = [];
    private readonly List<char> _comingText = [];
    private string? _comingFile;
    private Vector2 _comingPosition;
    private Vector2 _comingWheel;
    private string _clipboard = "";
    private int _composed;
    private float _silence;

    public InputState() => GameHost.Current.FrameBegan += BeginFrame;

    [Flags]
    private enum Flags : byte
    {
        Down = 1,
        Pressed = 2,
        Released = 4,
        Repeated = 8,
    }

    public static InputState Current => GameHost.Current.Service<InputState>();

    /// <summary>Shuts out the window's real mouse and keyboard, so that a script has them to itself.</summary>
    public bool IsScripted { get; set; }

    /// <summary>Set while a text field has the keyboard: keys don't steer anything then.</summary>
    public bool IsTyping { get; set; }

    /// <summary>
    /// Set where the window tells of keys that an input method keeps. X11 finds one by this setting only.
    /// </summary>
    public bool HasInputMethod { get; set; } = OperatingSystem.IsMacOS()
        || Environment.GetEnvironmentVariable("XMODIFIERS") is not (null or "" or "@im=none");

    /// <summary>In pixels from the window's lower left corner.</summary>
    public Vector2 PointerPosition { get; private set; }

    /// <summary>Pixels since the last frame.</summary>
    public Vector2 PointerDelta { get; private set; }

    /// <summary>Steps that the wheel turned, right and up positive.</summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>What was typed, with the keyboard's layout and accents applied.</summary>
    public IReadOnlyList<char> Text => _text;

    /// <summary>
    /// The keys that <see cref="WasTyped"/>, in order; one that was struck twice within the frame stands there twice.
    /// </summary>
    public IReadOnlyList<Key> Typed => _typed;

    /// <summary>The path of the file that was dropped on the window in this frame.</summary>
    public string? DroppedFile { get; private set; }

    /// <summary>The mouse while its primary button is held, and in the frame in which it is let go.</summary>
    public Touch? Touch => _flags[Buttons] == 0 ? null : new Touch(
        WasPressed(PointerButton.Primary) ? TouchPhase.Began
        : !IsDown(PointerButton.Primary) ? TouchPhase.Ended
        : PointerDelta != Vector2.Zero ? TouchPhase.Moved
        : TouchPhase.Resting,
        PointerPosition,
        PointerDelta);

    /// <summary>Escape stands for a phone's back key.</summary>
    public bool WasBackPressed => WasPressed(Key.Escape);

    public bool IsShiftDown => WasHeld(Key.LeftShift) || WasHeld(Key.RightShift);

    /// <summary>The key that goes with C and V: Control, or Command on a Mac.</summary>
    public bool IsCommandDown => OperatingSystem.IsMacOS()
        ? WasHeld(Key.LeftSuper) || WasHeld(Key.RightSuper)
        : WasHeld(Key.LeftControl) || WasHeld(Key.RightControl);

    public bool IsDown(Key key) => Has((int)key, Flags.Down);

    public bool WasPressed(Key key) => Has((int)key, Flags.Pressed);

    public bool WasReleased(Key key) => Has((int)key, Flags.Released);

    /// <summary>Pressed in this frame, or held so long that it repeats itself.</summary>
    public bool WasTyped(Key key) => Has((int)key, Flags.Pressed | Flags.Repeated);

    public bool IsDown(PointerButton button) => Has(Buttons + (int)button, Flags.Down);

    public bool WasPressed(PointerButton button) => Has(Buttons + (int)button, Flags.Pressed);

    public bool WasReleased(PointerButton button) => Has(Buttons + (int)button, Flags.Released);

    /// <summary>
    /// "Horizontal" and "Vertical" from the arrow keys or WASD, "Mouse ScrollWheel" from the wheel, each from -1 to 1;
    /// 0 for any other name.
    /// </summary>
    public float Axis(string name) => name switch
    {
        "Horizontal" => Steer(Key.Left, Key.A, Key.Right, Key.D),
        "Vertical" => Steer(Key.Down, Key.S, Key.Up, Key.W),
        "Mouse ScrollWheel" => Math.Clamp(Wheel.Y, -1, 1),
        _ => 0,
    };

    public void MovePointer(Vector2 pixel) => _comingPosition = pixel;

    public void TurnWheel(Vector2 steps) => _comingWheel += steps;

    public void Press(PointerButton button) => _coming.Add((Buttons + (int)button, Flags.Pressed));

    public void Release(PointerButton button) => _coming.Add((Buttons + (int)button, Flags.Released));

    public void Press(Key key) => _coming.Add(((int)key, Flags.Pressed));

    public void Release(Key key) => _coming.Add(((int)key, Flags.Released));

    public void Type(ReadOnlySpan<char> text) => _comingText.AddRange(text);

    public void DropFile(string path) => _comingFile = path;

    private bool Has(int code, Flags flags) => (_flags[code] & flags) != 0;

    /// <summary>A frame may be so long that a chord begins or ends in it.</summary>
    private bool WasHeld(Key key) => Has((int)key, Flags.Down | Flags.Pressed | Flags.Released);

    private float Steer(Key less, Key orLess, Key more, Key orMore) => IsTyping ? 0
        : (IsDown(more) || IsDown(orMore) ? 1 : 0) - (IsDown(less) || IsDown(orLess) ? 1 : 0);

    private void BeginFrame()
    {
        if (WindowHost.Current != null && !IsScripted)
            ReadWindow();
        DroppedFile = _comingFile;
        _comingFile = null;
        foreach (var code in _changed)
            _flags[code] &= Flags.Down;
        _changed.Clear();
        _typed.Clear();
        foreach (var (code, change) in _coming)
        {
            ref var flags = ref _flags[code];
            var isNews = change switch
            {
                Flags.Pressed => (flags & Flags.Down) == 0,
                Flags.Released => (flags & Flags.Down) != 0,
                _ => true,
            };
            if (!isNews)
                continue;
            flags |= change;
            if (change != Flags.Repeated)
                flags ^= Flags.Down;
            _changed.Add(code);
            if (code < Buttons && change != Flags.Released)
                _typed.Add((Key)code);
        }
        _coming.Clear();
        _text.Clear();
        _text.AddRange(_comingText);
        _comingText.Clear();
        LeaveToInputMethod();
        PointerDelta = _comingPosition - PointerPosition;
        PointerPosition = _comingPosition;
        (Wheel, _comingWheel) = (_comingWheel, Vector2.Zero);
    }

    /// <summary>
    /// Letters that bring no text are taken for a word that is being composed, as in Chinese: the keys that correct or
    /// choose it are the input method's. Plain text is late by a few frames at most.
    /// </summary>
    private void LeaveToInputMethod()
    {
        _silence += Math.Min(GameHost.Current.Clock.RealDelta, 0.02f);
        if (!HasInputMethod || !IsTyping || LostFocus || _text.Count > 0)
        {
            _composed = 0;
            return;
        }
        var isChord = IsCommandDown || WasHeld(Key.LeftControl) || WasHeld(Key.LeftAlt) || WasHeld(Key.RightAlt);
        for (var i = 0; i < _typed.Count; i++)
        {
            var key = _typed[i];
            if (key is >= Key.A and <= Key.Z && !isChord && _composed++ == 0)
                _silence = 0;
            if (key < Key.Escape || _composed == 0 || _silence < 0.15f)
                continue;
            _composed = key is Key.Enter or Key.Escape ? 0 : key == Key.Backspace ? _composed - 1 : _composed;
            _flags[(int)key] &= ~Flags.Pressed;
            _typed.RemoveAt(i--);
        }
    }
}
