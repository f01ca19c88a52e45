using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// Handlers for what happens to one object, one of each kind: a new one takes the place of the last. Copies of the
/// object start without any.
/// </summary>
public sealed class EventListener
    : Component, IClickReceiver, IPressReceiver, IHoverReceiver, IDoubleClickReceiver, IDropReceiver
{
    public Action<SceneObject>? Click { get; set; }

    /// <summary>Hears true on the press and false on the release, wherever the pointer is then.</summary>
    public Action<SceneObject, bool>? Press { get; set; }

    public Action<SceneObject, bool>? Hover { get; set; }

    public Action<SceneObject>? DoubleClick { get; set; }

    /// <summary>After a press has been held for a while without moving.</summary>
    public Action<SceneObject>? LongPress { get; set; }

    public Action<SceneObject>? DragStart { get; set; }

    /// <summary>Hears the pixels that the pointer moved, up positive. A scroll view above still scrolls.</summary>
    public Action<SceneObject, Vector2>? Drag { get; set; }

    public Action<SceneObject>? DragEnd { get; set; }

    public Action<SceneObject, Vector2>? Scroll { get; set; }

    /// <summary>Hears what was dragged here.</summary>
    public Action<SceneObject, SceneObject>? Drop { get; set; }

    /// <summary>
    /// The object's listener. Asking for it makes the object's widget touchable if nothing on it is yet.
    /// </summary>
    public static EventListener Of(SceneObject o)
    {
        if (o.GetComponent<EventListener>() is { } known)
            return known;
        if (o.GetComponent<TouchArea>() is null && o.GetComponent<LayoutBox>() is not null)
            o.AddComponent<TouchArea>();
        return o.AddComponent<EventListener>();
    }

    /// <summary>Drops all handlers.</summary>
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
