using System.Runtime.InteropServices;

namespace Movra.Game;

public partial class XScrollList
{
    /// <summary>
    /// The distance in units that the view must have moved before the list updates while scrolling. Shorter movements
    /// are handled when the view stops.
    /// </summary>
    private const float MinMove = 5;

    private Rect m_lastView;
    private Vector2 m_lastViewSize;
    private int m_lastMoveFrame;

    /// <summary>Called whenever the view moves.</summary>
    public void OnMove(Panel panel)
    {
        m_lastMoveFrame = Time.Frame;
        // A resized view is handled in OnLateFrame, when its new layout is complete.
        if (panel.ViewSize == m_lastViewSize)
            UpdateList();
    }

    /// <summary>Reuses the elements of items that have left the view for items that have entered it.</summary>
    public void UpdateList()
    {
        var view = GetVisibleArea();
        var movement = view.Center - m_lastView.Center;
        if (MathF.Abs(m_dir == DIR.Horizontal ? movement.X : movement.Y) >= MinMove)
            UpdateElements(view);
    }

    /// <summary>
    /// Moves all elements to the pool, and creates or destroys elements until there are just enough to fill the view.
    /// </summary>
    public void InitRealElementPools()
    {
        var neededCount = viewObjectCount;
        RemoveElement(childrenCount + m_pool.Count - neededCount);
        while (childrenCount > 0)
            Enqueue(children[0].Object);
        CreateMissingElements();
    }

    /// <summary>Creates elements outside the pool, where they count as visible.</summary>
    public void AddElement(int count)
    {
        while (count-- > 0 && CreateElement(element) is not null)
        {
        }
    }

    /// <summary>Destroys visible elements, starting with the last one.</summary>
    public void RemoveElement(int count)
    {
        for (; count > 0 && childrenCount > 0; count--)
        {
            var obj = children[^1].Object;
            foreach (ref var item in CollectionsMarshal.AsSpan(m_allVirtualElements))
                if (item.element == obj)
                    item.element = null;
            Destroy(obj);
            children.RemoveAt(childrenCount - 1);
        }
    }

    /// <summary>Hides an element and puts it into the pool.</summary>
    public void Enqueue(SceneObject obj)
    {
        m_pool.Enqueue(obj);
        children.Remove(obj.Need<Widget>());
        obj.SetActive(false);
    }

    /// <summary>Takes the oldest element out of the pool and shows it.</summary>
    public SceneObject Dequeue()
    {
        var obj = m_pool.Dequeue();
        obj.SetActive(true);
        children.Add(obj.Need<Widget>());
        return obj;
    }

    protected override void OnLateFrame()
    {
        if (totalCount == 0 || m_lastMoveFrame == Time.Frame)
            return;
        var view = GetVisibleArea();
        if (view == m_lastView && parentPanel.ViewSize == m_lastViewSize)
            return;
        if (parentPanel.ViewSize != m_lastViewSize)
            AdaptToViewSize();
        UpdateElements(view);
    }

    private void CreateMissingElements()
    {
        var neededCount = viewObjectCount;
        while (childrenCount + m_pool.Count < neededCount && CreateElement(element) is { } widget)
            Enqueue(widget.Object);
    }

    /// <summary>
    /// Adapts the list to a resized view, which can need more elements or change the width of the rows.
    /// </summary>
    private void AdaptToViewSize()
    {
        CreateMissingElements();
        LayoutAllVirtualElementPosition();
        foreach (var item in m_allVirtualElements)
            if (item.element is { } obj)
                UIGridEx.MovePivotTo(obj.Need<Widget>(), new Vector2(item.localPosition.X, item.localPosition.Y));
    }

    /// <summary>Returns the visible area in the list's own space.</summary>
    private Rect GetVisibleArea()
    {
        parentWidget?.UpdateLayout();
        Span<Vector3> corners = stackalloc Vector3[4];
        parentPanel.GetWorldCorners(corners);
        var (bottomLeft, topRight) =
            (Transform.InverseTransformPoint(corners[0]), Transform.InverseTransformPoint(corners[2]));
        return Rect.FromEdges(bottomLeft.X, bottomLeft.Y, topRight.X, topRight.Y);
    }

    private void UpdateElements(Rect view)
    {
        (m_lastView, m_lastViewSize) = (view, parentPanel.ViewSize);
        if (totalCount == 0 || MeasuringElement is null)
            return;
        var cell = GetItemRect(default);
        for (var i = 0; i < totalCount; i++)
            if (!IsInView(i))
                ReleaseElement(i);
        for (var i = 0; i < totalCount; i++)
            if (IsInView(i) && !AssignElement(i))
                break;

        bool IsInView(int i)
        {
            var position = m_allVirtualElements[i].localPosition;
            return cell.X + position.X <= view.Right && cell.Right + position.X >= view.X
                && cell.Y + position.Y <= view.Top
                && cell.Top + position.Y >= view.Y;
        }
    }

    private void ReleaseElement(int index)
    {
        ref var item = ref CollectionsMarshal.AsSpan(m_allVirtualElements)[index];
        if (item.isPlaceholder)
            return;
        if (item.element is { } obj)
            Enqueue(obj);
        item.element = null;
        if (!isGenneratePlaceholder)
            return;
        var placeholder = UIObjectPool.instance.Allocate(
            Object, "ScrollListPlaceholder" + Object.Name, Vector3.Zero, Quaternion.Identity,
            static () => new SceneObject());
        var widget = placeholder.CheckAddComponent<Widget>();
        var sample = MeasuringElement!;
        (widget.Pivot, widget.Width, widget.Height) = (sample.Pivot, sample.Width, sample.Height);
        AttachObject(index, placeholder, isPlaceholder: true);
    }

    /// <summary>Gives an item an element from the pool. Returns false if the pool is empty.</summary>
    private bool AssignElement(int index)
    {
        var item = m_allVirtualElements[index];
        if (item is { element: not null, isPlaceholder: false })
            return true;
        if (m_pool.Count == 0)
            return false;
        if (item.isPlaceholder)
            UIObjectPool.instance.Free(item.element!);
        var obj = Dequeue();
        if (isAdjustDepth)
            UIMgr.AdjustDepthRecursive(obj, true, parentPanel.Depth);
        AttachObject(index, obj, isPlaceholder: false);
        return true;
    }

    private void AttachObject(int index, SceneObject obj, bool isPlaceholder)
    {
        ref var item = ref CollectionsMarshal.AsSpan(m_allVirtualElements)[index];
        (item.element, item.isPlaceholder) = (obj, isPlaceholder);
        UIGridEx.MovePivotTo(obj.Need<Widget>(), new Vector2(item.localPosition.X, item.localPosition.Y));
        obj.Name = index.ToString(CultureInfo.InvariantCulture);
        try
        {
            m_cb?.Invoke(index, obj, isPlaceholder);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }
}
