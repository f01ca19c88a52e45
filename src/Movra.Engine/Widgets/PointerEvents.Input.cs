using System.Numerics;

namespace Movra.Engine.Widgets;

public sealed partial class PointerEvents
{
    /// <summary>
    /// Set while the handlers of a release run. They may disable the input, which must not end the press a second time.
    /// </summary>
    private bool _isReleasing;

    /// <summary>
    /// The position of the last press, even if the input was disabled then. A press that was ignored because it
    /// followed another one too quickly doesn't count.
    /// </summary>
    private Vector2 _lastPressPosition;

    /// <summary>
    /// The time of the last press. It is renewed when the input is enabled again and in the frame after a click,
    /// because only then does the player see what now lies at that position.
    /// </summary>
    private double _lastPressTime = double.MinValue;

    /// <summary>The panel that contains the object that was pressed last; null if there was none.</summary>
    private Panel? _lastPressedPanel;

    /// <summary>The frame of the last click, whose handlers may have opened a screen.</summary>
    private int _lastClickFrame;

    /// <summary>Moves the pointer to a pixel, counted from the window's lower left corner.</summary>
    public void Move(Vector2 pixel)
    {
        _pointer.Delta += pixel - _pointer.Position;
        _pointer.Position = pixel;
        if (!Enabled)
            return;
        UpdateHover();
        if (_pointer.IsPressed)
            Drag();
        _pointer.Delta = Vector2.Zero;
    }

    public void Press()
    {
        IsButtonDown = true;
        var sinceLastPress = Vector2.Distance(_pointer.Position, _lastPressPosition) <= ClickThreshold
            ? Time.RealNow - _lastPressTime
            : float.MaxValue;
        if (!Enabled)
            _lastPressPosition = _pointer.Position;
        if (!Enabled || _pointer.IsPressed)
            return;
        UpdateHover();
        _pointer.IsPressed = true;
        _pointer.IsDragging = false;
        _pointer.LongPressSent = false;
        _pointer.PressPosition = _pointer.Position;
        _pointer.PressTime = Time.RealNow;
        _pointer.Pressed = _pointer.Hovered;
        var panel = _pointer.Pressed?.GetComponentInParent<Panel>();
        // Ignores a press that quickly follows another one at the same position if it hits a different panel, which the
        // first press may have opened, or a button whose click costs something.
        _pointer.IsConsumed = (sinceLastPress < DoubleClickSeconds && !ReferenceEquals(panel, _lastPressedPanel))
            || (sinceLastPress < PurchaseGuardSeconds && _pointer.Pressed?.GetComponent<Button>() is { Pays: true });
        if (!_pointer.IsConsumed)
            (_lastPressPosition, _lastPressTime, _lastPressedPanel) = (_pointer.Position, Time.RealNow, panel);
        _touches.Add(_pointer);
        LastTouched = _pointer.Pressed;
        FocusOn(_pointer.Pressed);
        Raise(Pressed, _pointer.Pressed, true);
        Send<IPressReceiver, bool>(FindPressTarget(_pointer.Pressed), true, static (r, pressed) => r.OnPress(pressed));
    }

    public void Release()
    {
        IsButtonDown = false;
        if (!Enabled || !_pointer.IsPressed || _isReleasing)
            return;
        UpdateHover();
        _isReleasing = true;
        var pressed = _pointer.Pressed;
        var isClick = IsClick();
        if (_pointer.IsDragging)
            EndDrag(drop: true);
        Raise(Pressed, pressed, false);
        Send<IPressReceiver, bool>(FindPressTarget(pressed), false, static (r, pressed) => r.OnPress(pressed));
        if (isClick)
        {
            _lastClickFrame = Time.Frame;
            Click(pressed);
        }
        EndPress();
        _isReleasing = false;
    }

    /// <summary>Handles a turn of the mouse wheel. Steps to the right and up are positive.</summary>
    public void Scroll(Vector2 steps)
    {
        if (!Enabled || steps == Vector2.Zero)
            return;
        UpdateHover();
        Raise(Scrolled, _pointer.Hovered, steps);
        var current = _pointer.Hovered;
        if (ListenerOf(current) is { Scroll: { } handler })
            SafeCaller.Call(handler, (current, steps), static (h, x) => h(x.current!, x.steps));
        IScrollReceiver? receiver = null;
        for (var o = TargetOrFallback(current); o is not null && receiver is null; o = o.Parent)
            receiver = FindReceiver<IScrollReceiver>(o);
        if (receiver is null && FindFallback(current) is { } fallback)
            receiver = FindReceiver<IScrollReceiver>(fallback);
        if (receiver is not null)
            SafeCaller.Call(receiver, steps, static (r, s) => r.OnScroll(s));
    }

    /// <summary>
    /// Moves an additional finger on a touch screen to a pixel, or removes it (null). Such fingers press nothing and
    /// only appear in <see cref="Touches"/>.
    /// </summary>
    public void MoveFinger(int finger, Vector2? pixel)
    {
        var touch = _touches.Find(t => t.Finger == finger);
        if (pixel is not { } position)
        {
            if (touch is not null)
                _touches.Remove(touch);
            return;
        }
        if (touch is null)
            _touches.Add(touch = new PointerTouch { Finger = finger, IsPressed = true });
        touch.Position = position;
        touch.Hovered = Pick(position, out _);
    }

    /// <summary>Presses and releases the pointer at a pixel.</summary>
    public void Click(Vector2 pixel)
    {
        Move(pixel);
        Press();
        Release();
    }

    /// <summary>
    /// Clicks an object directly, wherever it lies. Its handlers are called as for a click of the pointer.
    /// </summary>
    public void ClickOn(SceneObject target)
    {
        LastTouched = target;
        Click(target);
    }

    /// <summary>Keeps the current press from ending in a click, because it has already had an effect.</summary>
    public void ConsumePress() => _pointer.IsConsumed = true;

    /// <summary>Ends the current press without a click or drop.</summary>
    public void Cancel()
    {
        if (!_pointer.IsPressed || _isReleasing)
            return;
        if (_pointer.IsDragging)
            EndDrag(drop: false);
        var pressed = _pointer.Pressed;
        EndPress();
        Raise(Pressed, pressed, false);
        Send<IPressReceiver, bool>(FindPressTarget(pressed), false, static (r, pressed) => r.OnPress(pressed));
    }

    private void EndPress()
    {
        _pointer.IsPressed = false;
        _pointer.Pressed = null;
        _touches.Remove(_pointer);
    }

    private SceneObject? FindPressTarget(SceneObject? touched) =>
        HasDisabledButton(touched) ? null : TargetOrFallback(touched);

    /// <summary>Updates the object under the pointer, which can change even while the mouse rests.</summary>
    private void UpdateHover()
    {
        var found = Pick(_pointer.Position, out var point);
        _pointer.WorldPoint = point;
        if (found == _pointer.Hovered && (found is null) == (_pointer.Hovered is null))
            return;
        var previous = _pointer.Hovered;
        _pointer.Hovered = found;
        if (previous != null)
            Send<IHoverReceiver, bool>(previous, false, static (r, over) => r.OnHover(over));
        if (found != null)
            Send<IHoverReceiver, bool>(found, true, static (r, over) => r.OnHover(over));
    }

    private void BeginFrame()
    {
        if (_lastClickFrame == Time.Frame - 1)
            _lastPressTime = Time.RealNow;
        Poll();
        if (Enabled && _pointer is { IsPressed: true, IsDragging: false, LongPressSent: false }
            && Time.RealNow - _pointer.PressTime >= LongPressSeconds)
        {
            _pointer.LongPressSent = true;
            if (ListenerOf(_pointer.Pressed) is { LongPress: { } handler })
                SafeCaller.Call(handler, _pointer.Pressed!, static (h, o) => h(o));
        }
    }
}
