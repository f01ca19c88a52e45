namespace Movra.Game;

/// <summary>
/// An item that can be dropped on another item of its group. The dragged item always returns to its old position. The
/// drop fires an event with the group's name on the player's object; its listeners swap the contents of both items.
/// </summary>
public class XDragItem : DragItem
{
    private Vector3 m_startPosition;

    public enum DragGroup
    {
        None = 0,
        TeamDrag = 1,
        Puzzle = 2,
    }

    public DragGroup group { get; set; }

    /// <summary>Called with this object when a drag starts.</summary>
    [NotInTemplate]
    public ObjCallbackFunc? startDrag { get; set; }

    /// <summary>Called with this object when a drag ends, before the object returns to its old position.</summary>
    [NotInTemplate]
    public ObjCallbackFunc? endDrag { get; set; }

    protected override void OnDragStart()
    {
        m_startPosition = Transform.LocalPosition;
        startDrag?.Invoke(Object);
    }

    protected override void OnDropped(SceneObject? surface)
    {
        endDrag?.Invoke(Object);
        Transform.LocalPosition = m_startPosition;
        if (surface != null && surface.GetComponentInParent<XDragItem>() is { } target && target != this
            && target.group == group
            && GlobalManager.main_actor != null)
            GlobalManager.main_actor.FireEvent(group.ToString(),
                JsonTree.Create("srcObj", Object, "tarObj", target.Object));
    }
}
