namespace Movra.Game;

/// <summary>A list of widgets made from one template and named by their index. The row, column or grid on its object places them.</summary>
public class XList : Component, IEnumerable<Widget>
{
    private List<Widget>? m_children;

    /// <summary>What the elements are copies of; it lies outside the list.</summary>
    public SceneObject? element { get; set; }

    public List<Widget> children => m_children ??= [.. Object.GetSubObjects().Select(go => go.GetComponent<Widget>()).OfType<Widget>()];

    public int count => children.Count;

    public Widget this[int index] => children[index];

    /// <summary>Makes or destroys elements at the end until there are this many.</summary>
    public void Resize(int count)
    {
        while (children.Count > count)
        {
            Destroy(children[^1].Object);
            children.RemoveAt(children.Count - 1);
        }
        while (children.Count < count && AddElement() is not null)
        {
        }
    }

    public void Clear()
    {
        Object.DestroyAllChildren();
        children.Clear();
    }

    public IEnumerator<Widget> GetEnumerator() => children.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private Widget? AddElement()
    {
        if (element == null)
            return null;
        var go = element.Clone(Object);
        go.SetActive(true);
        if (go.GetComponent<Widget>() is not { } widget)
        {
            Destroy(go);
            return null;
        }
        go.Name = children.Count.ToString(CultureInfo.InvariantCulture);
        children.Add(widget);
        return widget;
    }
}
