namespace Movra.Game;

/// <summary>
/// A list for many items, of which only the visible ones have an element. Elements that leave the view are reused for
/// items that enter it. Set the callback, then call <see cref="Resize"/>. In a <see cref="ScrollView"/>, the list's
/// object needs a plain widget, which the list resizes.
/// </summary>
public partial class XScrollList : XListBase
{
    private readonly List<VirtualElement> m_allVirtualElements = [];
    private readonly Queue<SceneObject> m_pool = new();
    private UpdateItemCallBack? m_cb;
    private Panel? m_parentPanel;
    private Widget? m_sample;

    public XScrollList() => m_autoAdjustSize = isAdjustDepth = true;

    /// <summary>Fills the object that shows an item.</summary>
    /// <param name="isPlaceholder">Whether the object is only an empty placeholder for an item out of view.</param>
    public delegate void UpdateItemCallBack(int index, SceneObject ui, bool isPlaceholder);

    /// <summary>Whether items out of view get an empty object with the size of an element.</summary>
    public bool isGenneratePlaceholder { get; set; }

    /// <summary>
    /// The number of visible elements. <see cref="XListBase.children"/> contains them in the order in which they were
    /// taken from the pool.
    /// </summary>
    public int childrenCount => children.Count;

    public IReadOnlyList<VirtualElement> allVirtualElements => m_allVirtualElements;

    public int totalCount { get; private set; }

    public Panel parentPanel =>
        m_parentPanel != null ? m_parentPanel : m_parentPanel = Object.GetComponentInParent<Panel>()!;

    /// <summary>The number of elements needed to fill the view.</summary>
    public int viewObjectCount
    {
        get
        {
            if (MeasuringElement is not { } sample)
                return 0;
            var view = parentPanel.ViewSize;
            var step = new Vector2(sample.Width, sample.Height) * m_scale + new Vector2(x_padding, y_padding);
            var (columnCount, rowCount) =
                ((int)MathF.Ceiling(view.X / step.X) + 1, (int)MathF.Ceiling(view.Y / step.Y) + 1);
            return m_dir == DIR.Vertical && m_columns > 0 ? m_columns * rowCount : columnCount * Math.Max(1, m_columns);
        }
    }

    public void SetUpdateItemCallback(UpdateItemCallBack? cb) => m_cb = cb;

    /// <summary>Sets the number of items, and updates all visible elements.</summary>
    public void Resize(int count)
    {
        totalCount = count;
        parentPanel.ClipMoved = OnMove;
        InitAllVirtualElementPosition();
        InitRealElementPools();
        // Scrolls back if the view is now beyond the end of the list, which may have become shorter.
        Object.GetComponentInParent<ScrollView>()?.RestrictWithinBounds(instant: true);
        UpdateElements(GetVisibleArea());
        UpdateScroll();
    }

    public void Clear() => Resize(0);

    /// <summary>
    /// Removes the placeholders, marks all items as not shown, and calculates the positions of the items.
    /// </summary>
    public void InitAllVirtualElementPosition()
    {
        foreach (var item in m_allVirtualElements)
            if (item is { isPlaceholder: true, element: { } placeholder })
                UIObjectPool.instance.Free(placeholder);
        m_allVirtualElements.Clear();
        m_allVirtualElements.AddRange(Enumerable.Repeat(default(VirtualElement), totalCount));
        LayoutAllVirtualElementPosition();
    }

    public void LayoutAllVirtualElementPosition()
    {
        if (parentWidget is { } parent && MeasuringElement is { } sample)
            UIGridEx.TableLayout(
                parent, m_allVirtualElements, sample.Object, totalCount, ColumnsFor(totalCount), m_scale,
                x_padding, y_padding, m_align, m_autoAdjustSize, m_dir);
    }

    /// <summary>Scrolls to the first or last item if <see cref="XListBase.autoScrollMode"/> asks for it.</summary>
    public void UpdateScroll()
    {
        if (autoScrollMode != AUTO_SCROLL_MODE.NONE && totalCount > 0
            && Object.GetComponentInParent<ScrollView>() is { } view)
        {
            view.SetSceneObjectOnView(
                GetWoldCorners(m_allVirtualElements[autoScrollMode == AUTO_SCROLL_MODE.FIRST ? 0 : ^1].localPosition),
                instant: true);
        }
    }

    /// <summary>
    /// Returns the corners in world space of an item at the given position in the list: bottom left, top left, top
    /// right, bottom right.
    /// </summary>
    public Vector3[] GetWoldCorners(Vector3 position)
    {
        var rect = GetItemRect(position);
        return [Corner(rect.X, rect.Y), Corner(rect.X, rect.Top), Corner(rect.Right, rect.Top),
            Corner(rect.Right, rect.Y)];

        Vector3 Corner(float x, float y) => Transform.TransformPoint(new Vector3(x, y, 0));
    }

    /// <summary>Arranges the visible elements as a table, regardless of their positions in the whole list.</summary>
    public void Layout(bool isDepthRecursive) => Layout(isDepthRecursive, isAdjustWidget: true, children);

    /// <summary>
    /// An element for measuring. Unlike the template, it has the width that elements get in the list.
    /// </summary>
    private Widget? MeasuringElement
    {
        get
        {
            if (m_sample != null && !m_sample.Object.IsBeingDestroyed)
                return m_sample;
            if (Object.GetComponent<LayoutGroup>() is not null)
                Log.Error(
                    $"{Object.Path}: a {nameof(XScrollList)} positions its elements itself and needs a plain widget");
            return m_sample = childrenCount > 0 ? children[0] : CreateElement(element);
        }
    }

    private Rect GetItemRect(Vector3 position)
    {
        var sample = MeasuringElement!;
        var size = new Vector2(sample.Width, sample.Height) * m_scale;
        var corner = new Vector2(position.X, position.Y) - sample.Pivot.GetOffset() * size;
        return new Rect(corner.X, corner.Y, size.X, size.Y);
    }

    /// <summary>An item of the list, with the position of its element's pivot and the object that shows it.</summary>
    public struct VirtualElement
    {
        public Vector3 localPosition;
        public SceneObject? element;
        public bool isPlaceholder;
    }
}
