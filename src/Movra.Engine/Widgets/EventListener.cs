using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// Holds one handler for each kind of input event on its object. Copies of the object start without handlers.
/// </summary>
public sealed class EventListener
    : Component, IClickReceiver, IPressReceiver, IHoverReceiver, IDoubleClickReceiver, IDropReceiver
{
    public Action<SceneObject>? Click { get; set; }

    /// <summary>
    /// Called with true on the press and with false on the release, even if the pointer has left the object by then.
    /// </summary>
    public Action<SceneObject, bool>? Press { get; set; }

    public Action<SceneObject, bool>? Hover { get; set; }

    public Action<SceneObject>? DoubleClick { get; set; }

    /// <summary>Called when a press has been held for a while without becoming a drag.</summary>
    public Action<SceneObject>? LongPress { get; set; }

    public Action<SceneObject>? DragStart { get; set; }

    /// <summary>
    /// Called with the pixels that the pointer has moved; right and up are positive. A scroll view that contains the
    /// object scrolls as well.
    /// </summary>
    public Action<SceneObject, Vector2>? Drag { get; set; }

    public Action<SceneObject>? DragEnd { get; set; }

    public Action<SceneObject, Vector2>? Scroll { get; set; }

    /// <summary>Called with this object and the one that was dropped on it.</summary>
    public Action<SceneObject, SceneObject>? Drop { get; set; }

    /// <summary>
    /// Returns the object's listener. If there is none yet, adds one and makes the object's widget touchable.
    /// </summary>
    public static EventListener GetOrAdd(SceneObject o)
    {
        if (o.GetComponent<EventListener>() is { } known)
            return known;
        if (o.GetComponent<TouchArea>() is null && o.GetComponent<LayoutBox>() is not null)
            o.AddComponent<TouchArea>();
        return o.AddComponent<EventListener>();
    }

    /// <summary>Removes all handlers.</summary>
    public void Clear()
    {
        Click = null;
        Press = null;
        Hover = null;
        DoubleClick = null;
        LongPress = null;
        DragStart = null;
        Drag = null;
        DragEnd = null;
        Scroll = null;
        Drop = null;
    }

    void IClickReceiver.OnClick() => Click?.Invoke(Object);

    void IPressReceiver.OnPress(bool pressed) => Press?.Invoke(Object, pressed);

    void IHoverReceiver.OnHover(bool over) => Hover?.Invoke(Object, over);

    void IDoubleClickReceiver.OnDoubleClick() => DoubleClick?.Invoke(Object);

    void IDropReceiver.OnDrop(SceneObject dragged) => Drop?.Invoke(Object, dragged);
}
