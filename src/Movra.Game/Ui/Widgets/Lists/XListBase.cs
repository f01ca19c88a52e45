namespace Movra.Game;

/// <summary>What lists have in common: elements made from a template and laid out as a table.</summary>
public abstract class XListBase : Component, IEnumerable<Widget>
{
    private List<Widget>? m_children;

    /// <summary>How <see cref="m_columns"/> is read.</summary>
    public enum DIR
    {
        Vertical = 0,
        Horizontal = 1,
    }

    /// <summary>Which element to bring into view after each change.</summary>
    public enum AUTO_SCROLL_MODE
    {
        NONE = 0,
        FIRST = 1,
        LAST = 2,
    }

    public AUTO_SCROLL_MODE autoScrollMode { get; set; }

    /// <summary>What the elements are copies of; it lies outside the list.</summary>
    public SceneObject? element { get; set; }

    /// <summary>Where the table lies in <see cref="parentWidget"/>.</summary>
    public Pivot m_align { get; set; }

    /// <summary>Elements to a row, or for a horizontal list the number of rows; 0 for a single row.</summary>
    public int m_columns { get; set; }

    public int x_padding { get; set; }

    public int y_padding { get; set; }

    /// <summary>Gives <see cref="parentWidget"/> the size of the table.</summary>
    public bool m_autoAdjustSize { get; set; }

    public float m_scale { get; set; } = 1;

    public DIR m_dir { get; set; }

    /// <summary>Numbers the drawing depths of new or moved elements.</summary>
    public bool isAdjustDepth { get; set; }

    /// <summary>
    /// The elements in the order in which they were made. Only the list's own operations change them.
    /// </summary>
    public List<Widget> children =>
        m_children ??= [.. Object.GetSubObjects().Select(static go => go.GetComponent<Widget>()).OfType<Widget>()];

    /// <summary>The widget on the list's object or the nearest above it.</summary>
    public Widget? parentWidget => Object.GetComponentInParent<Widget>();

    public Widget this[int index] => children[index];

    public virtual IEnumerator<Widget> GetEnumerator() => children.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>What <see cref="UIGridEx"/> calls columns, for a number of elements.</summary>
    protected int ColumnsFor(int count) =>
        m_dir == DIR.Vertical || m_columns == 0 ? m_columns : (count + m_columns - 1) / m_columns;

    /// <summary>
    /// Lays widgets out as a table, unless the list's object is a row, column or grid, which does so itself.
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

    /// <summary>Makes an element named by its index; null when the template has no widget.</summary>
    protected Widget? CreateElement(SceneObject? template, string prefix = "")
    {
        if (template == null)
            return null;
        // Counted first: the list may not have looked at its children yet.
        var name = prefix + children.Count.ToString(CultureInfo.InvariantCulture);
        var go = template.Clone(Object);
        go.SetActive(true);
        if (go.GetComponent<Widget>() is not { } widget)
        {
            Destroy(go);
            return null;
        }
        go.Name = name;
        go.SetScale(m_scale);
        LeavePlace(widget);
        children.Add(widget);
        return widget;
    }

    /// <summary>
    /// Unties a copy from the edges that hold its template in place, but lets a row span the list's width.
    /// </summary>
    private static void LeavePlace(Widget widget)
    {
        (widget.Top, widget.Bottom, widget.Middle) = (null, null, null);
        if (widget.Left is null || widget.Right is null)
            (widget.Left, widget.Right, widget.Center) = (null, null, null);
    }
}
