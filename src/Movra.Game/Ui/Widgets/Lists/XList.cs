namespace Movra.Game;

/// <summary>
/// A list of widgets that are created from one template and named by their index. If the list's object is a row, column
/// or grid, that layout arranges the widgets. Otherwise the list arranges them as a table, according to its own
/// settings.
/// </summary>
public partial class XList : XListBase
{
    /// <summary>The number of elements that <see cref="Generate"/> creates.</summary>
    public int m_initCount { get; set; }

    /// <summary>Whether renumbering the drawing depths includes widgets, and not only panels.</summary>
    public bool isAdjustWidget { get; set; } = true;

    public int count => children.Count;

    public int Count() => count;

    /// <summary>Creates one element. Returns null if the template has no widget.</summary>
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
        LayoutAndScroll();
    }

    /// <summary>Destroys the given number of elements at the end.</summary>
    public void RemoveElement(int count)
    {
        for (; count > 0 && children.Count > 0; count--)
        {
            Destroy(children[^1].Object);
            children.RemoveAt(children.Count - 1);
        }
        LayoutAndScroll();
    }

    /// <summary>Creates or destroys elements at the end until the list has the given number.</summary>
    public void Resize(int count)
    {
        if (count < children.Count)
            RemoveElement(children.Count - count);
        else
            AddElement(count - children.Count);
    }

    /// <summary>Destroys one element. The others keep their names.</summary>
    public void RemoveElementBySceneObject(SceneObject obj)
    {
        DestroyElement(obj);
        LayoutAndScroll();
    }

    /// <summary>Destroys all children of the list.</summary>
    public void Clear()
    {
        Object.DestroyAllChildren();
        children.Clear();
    }

    /// <summary>Destroys the first child with the given name and all children after it.</summary>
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

    /// <summary>Replaces all elements with <see cref="m_initCount"/> new ones.</summary>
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

    /// <summary>Arranges the elements and updates the scroll position after a change.</summary>
    protected void LayoutAndScroll()
    {
        Layout(isAdjustDepth);
        UpdateScroll();
    }

    private void DestroyElement(SceneObject obj)
    {
        Destroy(obj);
        children.RemoveAll(widget => widget.Object == obj);
    }
}
