using System.Numerics;

namespace Movra.Engine.Widgets;

public sealed partial class PointerEvents
{
    private void Drag()
    {
        if (!_pointer.IsDragging)
        {
            // Drags in the focused text input begin after one pixel, because they select text.
            if (_pointer.TotalDelta.Length() <= (Focused is { } focused && focused == _pointer.Pressed
                ? 1
                : DragThreshold))
                return;
            BeginDrag();
        }
        if (_pointer.Delta == Vector2.Zero)
            return;
        var (pressed, delta) = (_pointer.Pressed, _pointer.Delta);
        Raise(Dragged, pressed, delta);
        if (ListenerOf(pressed) is { Drag: { } handler })
            SafeCaller.Call(handler, (pressed, delta), static (h, x) => h(x.pressed!, x.delta));
        if (_pointer.DragReceiver is { } receiver)
        {
            if (receiver is EngineObject { IsDestroyed: true })
                _pointer.DragReceiver = null;
            else
                SafeCaller.Call(receiver, delta, static (r, d) => r.OnDragged(d));
        }
    }

    private void BeginDrag()
    {
        _pointer.IsDragging = true;
        var pressed = _pointer.Pressed;
        Raise(DragStarted, pressed);
        if (ListenerOf(pressed) is { DragStart: { } handler })
            SafeCaller.Call(handler, pressed!, static (h, o) => h(o));
        _pointer.DragReceiver = null;
        for (var o = TargetOrFallback(pressed); o is not null; o = o.Parent)
            if (OfferDrag(o))
                return;
        if (FindFallback(pressed) is { } fallback)
            OfferDrag(fallback);
    }

    /// <summary>Offers the drag to the components of an object, and returns whether one of them accepts it.</summary>
    private bool OfferDrag(SceneObject o)
    {
        foreach (var component in o.ComponentSpan)
        {
            if (component is not IDragReceiver receiver || !component.IsRunning)
                continue;
            SafeCaller.Call(receiver, (_pointer, o), static (r, x) =>
            {
                if (r.OnDragStarted())
                    (x._pointer.DragReceiver, x._pointer.Dragged) = (r, x.o);
            });
            if (_pointer.DragReceiver is null)
                continue;
            if (o != _pointer.Pressed)
                _pointer.Pressed?.GetComponent<Button>()?.CancelPress();
            return true;
        }
        return false;
    }

    private void EndDrag(bool drop)
    {
        _pointer.IsDragging = false;
        var (pressed, dragged) = (_pointer.Pressed, _pointer.Dragged);
        Raise(DragEnded, pressed);
        if (ListenerOf(pressed) is { DragEnd: { } handler })
            SafeCaller.Call(handler, pressed!, static (h, o) => h(o));
        if (_pointer.DragReceiver is { } receiver and not EngineObject { IsDestroyed: true })
            SafeCaller.Call(receiver, 0, static (r, _) => r.OnDragEnded());
        (_pointer.DragReceiver, _pointer.Dragged) = (null, null);
        var source = dragged != null ? dragged : pressed;
        if (drop && source != null && _pointer.Hovered is { } current && current != source)
            Send<IDropReceiver, SceneObject>(current, source, static (r, o) => r.OnDrop(o));
    }

    /// <summary>
    /// Whether the release counts as a click: either the pointer is close to where it was pressed, or it is still over
    /// the same object and no component has accepted the drag. Ignored presses and handled long presses never count.
    /// </summary>
    private bool IsClick()
    {
        if (_pointer.IsConsumed || _pointer.LongPressSent && ListenerOf(_pointer.Pressed) is { LongPress: not null })
            return false;
        return _pointer.TotalDelta.Length() <= ClickThreshold
            || (_pointer.Pressed != null && _pointer.Hovered == _pointer.Pressed && _pointer.DragReceiver is null);
    }

    private void Click(SceneObject? target)
    {
        Raise(Clicked, target);
        var receiver = FindPressTarget(target);
        Send<IClickReceiver, int>(receiver, 0, static (r, _) => r.OnClick());
        if (receiver != null && receiver == _pointer.LastClicked
            && Time.RealNow - _pointer.LastClickTime <= DoubleClickSeconds)
        {
            _pointer.LastClicked = null;
            Send<IDoubleClickReceiver, int>(receiver, 0, static (r, _) => r.OnDoubleClick());
            return;
        }
        (_pointer.LastClicked, _pointer.LastClickTime) = (receiver, Time.RealNow);
    }

    /// <summary>
    /// Whether an object has a disabled button. Such an object gets no presses or clicks, but drags are handled as
    /// usual.
    /// </summary>
    private static bool HasDisabledButton(SceneObject? o) =>
        o is { IsDestroyed: false } && o.GetComponent<Button>() is { Enabled: false };

    private SceneObject? FindFallback(SceneObject? touched)
    {
        for (var o = touched; o is { IsDestroyed: false }; o = o.Parent)
            if (FindReceiver<IPointerBarrier>(o) is { IsBarrier: true })
                return null;
        return Fallback is { IsDestroyed: false } fallback ? fallback : null;
    }

    private SceneObject? TargetOrFallback(SceneObject? touched) =>
        touched is { IsDestroyed: false } ? touched : Fallback is { IsDestroyed: false } fallback ? fallback : null;

    private static EventListener? ListenerOf(SceneObject? o) =>
        o is { IsDestroyed: false } && o.GetComponent<EventListener>() is { IsRunning: true } listener
            ? listener
            : null;

    private static T? FindReceiver<T>(SceneObject o) where T : class
    {
        foreach (var component in o.ComponentSpan)
            if (component is T receiver && component.IsRunning)
                return receiver;
        return null;
    }

    /// <summary>
    /// Calls all running components of an object that implement <typeparamref name="T"/>. The handlers may add and
    /// remove components.
    /// </summary>
    private static void Send<T, TArgument>(SceneObject? target, TArgument argument, Action<T, TArgument> call)
        where T : class
    {
        if (target is null)
            return;
        for (var i = 0; i < target.Components.Count; i++)
            if (target.Components[i] is { IsRunning: true } component && component is T receiver)
                SafeCaller.Call(receiver, argument, call);
    }

    private static void Raise(Action<SceneObject?>? handlers, SceneObject? o)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            SafeCaller.Call(handler, o, static (h, o) => h(o));
    }

    private static void Raise<T>(Action<SceneObject?, T>? handlers, SceneObject? o, T argument)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            SafeCaller.Call(handler, (o, argument), static (h, x) => h(x.o, x.argument));
    }
}
