namespace Movra.Game;

/// <summary>
/// A list of widgets made from one template and named by their index. The row, column or grid on its object places them; on a plain
/// widget the list lays them out as a table, by the settings here.
/// </summary>
public partial class XList : Component, IEnumerable<Widget>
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

    /// <summary>How many elements <see cref="Generate"/> makes.</summary>
    public int m_initCount { get; set; }

    public int x_padding { get; set; }

    public int y_padding { get; set; }

    /// <summary>Gives <see cref="parentWidget"/> the size of the table.</summary>
    public bool m_autoAdjustSize { get; set; }

    public float m_scale { get; set; } = 1;

    public DIR m_dir { get; set; }

    /// <summary>Each layout numbers the depths below the list anew.</summary>
    public bool isAdjustDepth { get; set; }

    /// <summary>That covers the widgets too, not only the panels.</summary>
    public bool isAdjustWidget { get; set; } = true;

    /// <summary>The elements in the order in which they were made. Only the list's own operations change them.</summary>
    public List<Widget> children => m_children ??= [.. Object.GetSubObjects().Select(static go => go.GetComponent<Widget>()).OfType<Widget>()];

    public int count => children.Count;

    /// <summary>The widget on the list's object or the nearest above it.</summary>
    public Widget? parentWidget => Object.GetComponentInParent<Widget>();

    public Widget this[int index] => children[index];

    public int Count() => count;

    public virtual IEnumerator<Widget> GetEnumerator() => children.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Makes one element; null when the template has no widget.</summary>
    public Widget? AddElement(bool layout)
    {
        var widget = CreateElement(element);
        if (layout && widget is not null)
            Layout(isAdjustDepth);
        return widget;
    }

    public void AddElement(int count)
    {
        AddElements(element, count);
        Arrange();
    }

    /// <summary>Destroys elements at the end.</summary>
    public void RemoveElement(int count)
    {
        for (; count > 0 && children.Count > 0; count--)
        {
            Destroy(children[^1].Object);
            children.RemoveAt(children.Count - 1);
        }
        Arrange();
    }

    /// <summary>Makes or destroys elements at the end until there are this many.</summary>
    public void Resize(int count)
    {
        if (count < children.Count)
            RemoveElement(children.Count - count);
        else
            AddElement(count - children.Count);
    }

    /// <summary>Destroys one element. The others keep their names.</summary>
    public void RemoveElementBySceneObject(SceneObject go)
    {
        Remove(go);
        Arrange();
    }

    /// <summary>Destroys everything in the list.</summary>
    public void Clear()
    {
        Object.DestroyAllChildren();
        children.Clear();
    }

    /// <summary>Destroys the first child of a name and all after it.</summary>
    public void ClearByListName(string name)
    {
        children.Clear();
        var isFound = false;
        foreach (var child in Object.GetSubObjects().ToList())
        {
            isFound |= child.Name == name;
            if (isFound)
                Destroy(child);
            else if (child.GetComponent<Widget>() is { } widget)
                children.Add(widget);
        }
    }

    /// <summary>Fills the list anew with <see cref="m_initCount"/> elements.</summary>
    public void Generate()
    {
        Clear();
        Object.CheckAddComponent<Widget>();
        AddElements(element, m_initCount);
        Layout(isAdjustDepth);
    }

    protected void AddElements(SceneObject? template, int count)
    {
        while (count-- > 0 && CreateElement(template) is not null)
        {
        }
    }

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

    /// <summary>Lays out and scrolls after a change.</summary>
    protected void Arrange()
    {
        Layout(isAdjustDepth);
        UpdateScroll();
    }

    private void Remove(SceneObject go)
    {
        Destroy(go);
        children.RemoveAll(widget => widget.Object == go);
    }

    /// <summary>Unties a copy from the edges that hold its template in place, but lets a row span the list's width.</summary>
    private static void LeavePlace(Widget widget)
    {
        widget.Settle();
        (widget.Top, widget.Bottom, widget.Middle) = (null, null, null);
        if (widget.Left is null || widget.Right is null)
            (widget.Left, widget.Right, widget.Center) = (null, null, null);
    }
}
