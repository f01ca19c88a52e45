using System.Numerics;

namespace Movra.Engine.Widgets;

public sealed partial class PointerEvents
{
    /// <summary>The handlers of a release run; they may switch the input off.</summary>
    private bool _isReleasing;

    /// <summary>
    /// Where the pointer pressed last, also while the input was off; not by a press that was passed over.
    /// </summary>
    private Vector2 _lastPlace;

    /// <summary>When that was, or when he saw again what lies there: after an answer, or after a slow frame.</summary>
    private double _lastTime = double.MinValue;

    /// <summary>What was pressed there belongs to it; null for the scene.</summary>
    private Panel? _lastPanel;

    /// <summary>The frame of the last click, which may have opened something.</summary>
    private int _lastClick;

    /// <summary>The pointer is at a pixel, counted from the window's lower left corner.</summary>
    public void Move(Vector2 pixel)
    {
        _pointer.Delta += pixel - _pointer.Position;
        _pointer.Position = pixel;
        if (!Enabled)
            return;
        Look();
        if (_pointer.IsPressed)
            Drag();
        _pointer.Delta = Vector2.Zero;
    }

    public void Press()
    {
        IsHeld = true;
        var wait = Vector2.Distance(_pointer.Position, _lastPlace) <= ClickThreshold
            ? Time.RealNow - _lastTime
            : float.MaxValue;
        if (!Enabled)
            _lastPlace = _pointer.Position;
        if (!Enabled || _pointer.IsPressed)
            return;
        Look();
        _pointer.IsPressed = true;
        _pointer.IsDragging = false;
        _pointer.LongPressSent = false;
        _pointer.PressedAt = _pointer.Position;
        _pointer.PressedTime = Time.RealNow;
        _pointer.Pressed = _pointer.Current;
        var panel = _pointer.Pressed?.GetComponentInParent<Panel>();
        // The second press of a double click isn't meant for what the first has opened or uncovered.
        _pointer.IsConsumed = (wait < DoubleClickSeconds && !ReferenceEquals(panel, _lastPanel))
            || (wait < HastySeconds && _pointer.Pressed?.GetComponent<Button>() is { Pays: true });
        if (!_pointer.IsConsumed)
            (_lastPlace, _lastTime, _lastPanel) = (_pointer.Position, Time.RealNow, panel);
        _touches.Add(_pointer);
        LastTouched = _pointer.Pressed;
        FocusOn(_pointer.Pressed);
        Raise(Pressed, _pointer.Pressed, true);
        Send<IPressReceiver, bool>(PressTarget(_pointer.Pressed), true, static (r, pressed) => r.OnPress(pressed));
    }

    public void Release()
    {
        IsHeld = false;
        if (!Enabled || !_pointer.IsPressed || _isReleasing)
            return;
        Look();
        _isReleasing = true;
        var pressed = _pointer.Pressed;
        var isClick = IsClick();
        if (_pointer.IsDragging)
            EndDrag(drop: true);
        Raise(Pressed, pressed, false);
        Send<IPressReceiver, bool>(PressTarget(pressed), false, static (r, pressed) => r.OnPress(pressed));
        if (isClick)
        {
            _lastClick = Time.Frame;
            Click(pressed);
        }
        LetGo();
        _isReleasing = false;
    }

    /// <summary>The wheel turned by some steps, right and up positive.</summary>
    public void Scroll(Vector2 steps)
    {
        if (!Enabled || steps == Vector2.Zero)
            return;
        Look();
        Raise(Scrolled, _pointer.Current, steps);
        var current = _pointer.Current;
        if (ListenerOf(current) is { Scroll: { } handler })
            SafeCaller.Call(handler, (current, steps), static (h, x) => h(x.current!, x.steps));
        IScrollReceiver? receiver = null;
        for (var o = Target(current); o is not null && receiver is null; o = o.Parent)
            receiver = FindReceiver<IScrollReceiver>(o);
        if (receiver is null && FallbackBehind(current) is { } fallback)
            receiver = FindReceiver<IScrollReceiver>(fallback);
        if (receiver is not null)
            SafeCaller.Call(receiver, steps, static (r, s) => r.OnScroll(s));
    }

    /// <summary>
    /// One more finger is at a pixel of a touch screen, or has left it. It presses nothing and only counts among <see cref="Touches"/>.
    /// </summary>
    public void MoveFinger(int finger, Vector2? pixel)
    {
        var touch = _touches.Find(t => t.Finger == finger);
        if (pixel is not { } at)
        {
            if (touch is not null)
                _touches.Remove(touch);
            return;
        }
        if (touch is null)
            _touches.Add(touch = new PointerTouch { Finger = finger, IsPressed = true });
        touch.Position = at;
        touch.Current = Pick(at, out _);
    }

    /// <summary>Presses and lets go at a pixel.</summary>
    public void Click(Vector2 pixel)
    {
        Move(pixel);
        Press();
        Release();
    }

    /// <summary>
    /// Clicks an object as the pointer would, wherever it lies; its handlers can't tell the difference.
    /// </summary>
    public void ClickOn(SceneObject target)
    {
        LastTouched = target;
        Click(target);
    }

    /// <summary>The press under way has done something already, so its release won't count as a click.</summary>
    public void ConsumePress() => _pointer.IsConsumed = true;

    /// <summary>Lets go of what is pressed, without a click or drop.</summary>
    public void Cancel()
    {
        if (!_pointer.IsPressed || _isReleasing)
            return;
        if (_pointer.IsDragging)
            EndDrag(drop: false);
        var pressed = _pointer.Pressed;
        LetGo();
        Raise(Pressed, pressed, false);
        Send<IPressReceiver, bool>(PressTarget(pressed), false, static (r, pressed) => r.OnPress(pressed));
    }

    private void LetGo()
    {
        _pointer.IsPressed = false;
        _pointer.Pressed = null;
        _touches.Remove(_pointer);
    }

    private SceneObject? PressTarget(SceneObject? touched) => IsSwitchedOff(touched) ? null : Target(touched);

    /// <summary>Looks again at what lies under the pointer: things move under a mouse that rests.</summary>
    private void Look()
    {
        var found = Pick(_pointer.Position, out var point);
        _pointer.WorldPoint = point;
        if (found == _pointer.Current && (found is null) == (_pointer.Current is null))
            return;
        var former = _pointer.Current;
        _pointer.Current = found;
        if (former != null)
            Send<IHoverReceiver, bool>(former, false, static (r, over) => r.OnHover(over));
        if (found != null)
            Send<IHoverReceiver, bool>(found, true, static (r, over) => r.OnHover(over));
    }

    private void BeginFrame()
    {
        if (_lastClick == Time.Frame - 1)
            _lastTime = Time.RealNow;
        Poll();
        if (Enabled && _pointer is { IsPressed: true, IsDragging: false, LongPressSent: false }
            && Time.RealNow - _pointer.PressedTime >= LongPressSeconds)
        {
            _pointer.LongPressSent = true;
            if (ListenerOf(_pointer.Pressed) is { LongPress: { } handler })
                SafeCaller.Call(handler, _pointer.Pressed!, static (h, o) => h(o));
        }
    }
}
