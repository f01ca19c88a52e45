namespace Movra.Game;

/// <summary>
/// A list with several templates. Index 0 stands for <see cref="XListBase.element"/>, index 1 for the first of <see
/// cref="elements"/>.
/// </summary>
public class XMoreList : XList
{
    public List<SceneObject> elements { get; set; } = [];

    /// <summary>Creates an element from the template with the given index.</summary>
    public new Widget? AddElement(int index)
    {
        var widget = CreateElement(GetTemplate(index));
        if (widget is not null)
            Layout(isAdjustDepth);
        return widget;
    }

    public void AddElement(int index, int count)
    {
        AddElements(GetTemplate(index), count);
        LayoutAndScroll();
    }

    private SceneObject? GetTemplate(int index) => index == 0 ? element : elements[index - 1];
}
