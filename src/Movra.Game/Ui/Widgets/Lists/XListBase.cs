namespace Movra.Game;

/// <summary>Base of lists, whose elements are created from a template and arranged as a table.</summary>
public abstract class XListBase : Component, IEnumerable<Widget>
{
    private List<Widget>? m_children;

    /// <summary>The direction of a list, which determines the meaning of <see cref="m_columns"/>.</summary>
    public enum DIR
    {
        Vertical = 0,
        Horizontal = 1,
    }

    /// <summary>The element to which the list scrolls after each change.</summary>
    public enum AUTO_SCROLL_MODE
    {
        NONE = 0,
        FIRST = 1,
        LAST = 2,
    }

    public AUTO_SCROLL_MODE autoScrollMode { get; set; }

    /// <summary>The object that is copied for each element. It isn't part of the list itself.</summary>
    public SceneObject? element { get; set; }

    /// <summary>The position of the table in <see cref="parentWidget"/>.</summary>
    public Pivot m_align { get; set; }

    /// <summary>
    /// The number of elements in a row or, for a horizontal list, the number of rows. 0 puts all elements into a single
    /// row.
    /// </summary>
    public int m_columns { get; set; }

    public int x_padding { get; set; }

    public int y_padding { get; set; }

    /// <summary>Whether <see cref="parentWidget"/> gets the size of the table.</summary>
    public bool m_autoAdjustSize { get; set; }

    public float m_scale { get; set; } = 1;

    public DIR m_dir { get; set; }

    /// <summary>Whether the drawing depths are renumbered when elements are created or moved.</summary>
    public bool isAdjustDepth { get; set; }

    /// <summary>
    /// The elements in the order of their creation. Only the list's own methods change this collection.
    /// </summary>
    public List<Widget> children =>
        m_children ??= [.. Object.GetSubObjects().Select(static obj => obj.GetComponent<Widget>()).OfType<Widget>()];

    /// <summary>The widget on the list's object or on its nearest parent that has a widget.</summary>
    public Widget? parentWidget => Object.GetComponentInParent<Widget>();

    public Widget this[int index] => children[index];

    public virtual IEnumerator<Widget> GetEnumerator() => children.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// Returns the number of columns that <see cref="UIGridEx"/> needs for the given number of elements.
    /// </summary>
    protected int ColumnsFor(int count) =>
        m_dir == DIR.Vertical || m_columns == 0 ? m_columns : (count + m_columns - 1) / m_columns;

    /// <summary>
    /// Arranges widgets as a table. If the list's object is a row, column or grid, that layout arranges its own widgets
    /// instead.
    /// </summary>
    protected void Layout(bool isDepthRecursive, bool isAdjustWidget, List<Widget> widgets)
    {
        if (isDepthRecursive)
            UIMgr.AdjustDepthRecursive(Object, isAdjustWidget, 0);
        if (Object.GetComponent<LayoutGroup>() is { } group)
            group.Reposition();
        else if (parentWidget is { } parent)
            UIGridEx.TableLayout(parent, widgets, ColumnsFor(widgets.Count), x_padding, y_padding, m_align,
                m_autoAdjustSize);
    }

    /// <summary>Creates an element that is named by its index. Returns null if the template has no widget.</summary>
    protected Widget? CreateElement(SceneObject? template, string prefix = "")
    {
        if (template == null)
            return null;
        // Creates the name before cloning: if "children" were read for the first time afterwards, it would include the
        // clone.
        var name = prefix + children.Count.ToString(CultureInfo.InvariantCulture);
        var obj = template.Clone(Object);
        obj.SetActive(true);
        if (obj.GetComponent<Widget>() is not { } widget)
        {
            Destroy(obj);
            return null;
        }
        obj.Name = name;
        obj.SetScale(m_scale);
        DetachFromEdges(widget);
        children.Add(widget);
        return widget;
    }

    /// <summary>
    /// Removes the fixed distances to the parent's edges that a new element has copied from the template, so that the
    /// list can position the element. An element that spans its parent's width still does so.
    /// </summary>
    private static void DetachFromEdges(Widget widget)
    {
        (widget.Top, widget.Bottom, widget.Middle) = (null, null, null);
        if (widget.Left is null || widget.Right is null)
            (widget.Left, widget.Right, widget.Center) = (null, null, null);
    }
}
