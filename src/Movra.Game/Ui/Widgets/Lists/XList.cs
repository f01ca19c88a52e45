namespace Movra.Game;

/// <summary>
/// A list of widgets made from one template and named by their index. The row, column or grid on its object places
/// them; on a plain widget the list lays them out as a table, by the settings here.
/// </summary>
public partial class XList : XListBase
{
    /// <summary>How many elements <see cref="Generate"/> makes.</summary>
    public int m_initCount { get; set; }

    /// <summary>The numbering of depths covers the widgets too, not only the panels.</summary>
    public bool isAdjustWidget { get; set; } = true;

    public int count => children.Count;

    public int Count() => count;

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
}
