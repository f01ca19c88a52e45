using System.Runtime.InteropServices;

namespace Movra.Game;

public partial class XScrollList
{
    /// <summary>
    /// Units that the view moves before the list follows; the rest waits until the view stands still.
    /// </summary>
    private const float MinMove = 5;

    private Rect m_lastView;
    private Vector2 m_lastViewSize;
    private int m_lastMove;

    /// <summary>Hears each move of the view.</summary>
    public void OnMove(Panel panel)
    {
        m_lastMove = Time.Frame;
        // In the middle of a new layout nothing has its place yet.
        if (panel.ViewSize == m_lastViewSize)
            UpdateList();
    }

    /// <summary>Gives the elements of items that left the view to those that entered it.</summary>
    public void UpdateList()
    {
        var view = FindView();
        var way = view.Center - m_lastView.Center;
        if (MathF.Abs(m_dir == DIR.Horizontal ? way.X : way.Y) >= MinMove)
            Refresh(view);
    }

    /// <summary>Parks all elements, as many as it takes to fill the view.</summary>
    public void InitRealElementPools()
    {
        var wanted = viewObjectCount;
        RemoveElement(childrenCount + objPools.Count - wanted);
        while (childrenCount > 0)
            Enqueue(children[0].Object);
        MakeMissing();
    }

    /// <summary>Makes elements as if they were in view.</summary>
    public void AddElement(int count)
    {
        while (count-- > 0 && CreateElement(element) is not null)
        {
        }
    }

    /// <summary>Destroys elements that are in view, the last ones first.</summary>
    public void RemoveElement(int count)
    {
        for (; count > 0 && childrenCount > 0; count--)
        {
            var go = children[^1].Object;
            foreach (ref var item in CollectionsMarshal.AsSpan(m_allVirtualElements))
                if (item.element == go)
                    item.element = null;
            Destroy(go);
            children.RemoveAt(childrenCount - 1);
        }
    }

    /// <summary>Parks an element.</summary>
    public void Enqueue(SceneObject go)
    {
        objPools.Enqueue(go);
        children.Remove(go.Need<Widget>());
        go.SetActive(false);
    }

    /// <summary>Takes the element that was parked first.</summary>
    public SceneObject Dequeue()
    {
        var go = objPools.Dequeue();
        go.SetActive(true);
        children.Add(go.Need<Widget>());
        return go;
    }

    protected override void OnLateFrame()
    {
        if (totalCount == 0 || m_lastMove == Time.Frame)
            return;
        var view = FindView();
        if (view == m_lastView && parentPanel.ViewSize == m_lastViewSize)
            return;
        if (parentPanel.ViewSize != m_lastViewSize)
            FollowSize();
        Refresh(view);
    }

    private void MakeMissing()
    {
        var wanted = viewObjectCount;
        while (childrenCount + objPools.Count < wanted && CreateElement(element) is { } widget)
            Enqueue(widget.Object);
    }

    /// <summary>A larger window shows more than there were elements for, and rows may have another width.</summary>
    private void FollowSize()
    {
        MakeMissing();
        LayoutAllVirtualElementPosition();
        foreach (var item in m_allVirtualElements)
            if (item.element is { } go)
                UIGridEx.Place(go.Need<Widget>(), new Vector2(item.localPosition.X, item.localPosition.Y));
    }

    /// <summary>What is shown of the list, in its own space.</summary>
    private Rect FindView()
    {
        parentWidget?.UpdateLayout();
        Span<Vector3> corners = stackalloc Vector3[4];
        parentPanel.GetWorldCorners(corners);
        var (low, high) = (Transform.InverseTransformPoint(corners[0]), Transform.InverseTransformPoint(corners[2]));
        return Rect.FromEdges(low.X, low.Y, high.X, high.Y);
    }

    private void Refresh(Rect view)
    {
        (m_lastView, m_lastViewSize) = (view, parentPanel.ViewSize);
        if (totalCount == 0 || Sample is null)
            return;
        var cell = CellAt(default);
        for (var i = 0; i < totalCount; i++)
            if (!IsInView(i))
                Leave(i);
        for (var i = 0; i < totalCount; i++)
            if (IsInView(i) && !Enter(i))
                break;

        bool IsInView(int i)
        {
            var at = m_allVirtualElements[i].localPosition;
            return cell.X + at.X <= view.Right && cell.Right + at.X >= view.X && cell.Y + at.Y <= view.Top
                && cell.Top + at.Y >= view.Y;
        }
    }

    private void Leave(int index)
    {
        ref var item = ref CollectionsMarshal.AsSpan(m_allVirtualElements)[index];
        if (item.isPlaceholder)
            return;
        if (item.element is { } go)
            Enqueue(go);
        item.element = null;
        if (!isGenneratePlaceholder)
            return;
        var placeholder = UIObjectPool.instance.Allocate(
            Object, "ScrollListPlaceholder" + Object.Name, Vector3.Zero, Quaternion.Identity,
            static () => new SceneObject());
        var own = placeholder.CheckAddComponent<Widget>();
        var sample = Sample!;
        (own.Pivot, own.Width, own.Height) = (sample.Pivot, sample.Width, sample.Height);
        Show(index, placeholder, isPlaceholder: true);
    }

    /// <summary>Gives an item an element; false when none is left.</summary>
    private bool Enter(int index)
    {
        var item = m_allVirtualElements[index];
        if (item is { element: not null, isPlaceholder: false })
            return true;
        if (objPools.Count == 0)
            return false;
        if (item.isPlaceholder)
            UIObjectPool.instance.Free(item.element!);
        var go = Dequeue();
        if (isAdjustDepth)
            UIMgr.AdjustDepthRecursive(go, true, parentPanel.Depth);
        Show(index, go, isPlaceholder: false);
        return true;
    }

    private void Show(int index, SceneObject go, bool isPlaceholder)
    {
        ref var item = ref CollectionsMarshal.AsSpan(m_allVirtualElements)[index];
        (item.element, item.isPlaceholder) = (go, isPlaceholder);
        UIGridEx.Place(go.Need<Widget>(), new Vector2(item.localPosition.X, item.localPosition.Y));
        go.Name = index.ToString(CultureInfo.InvariantCulture);
        try
        {
            m_cb?.Invoke(index, go, isPlaceholder);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }
}
