namespace Movra.Game;

/// <summary>
/// A list with several templates. <see cref="XListBase.element"/> has index 0, and <see cref="elements"/> start with
/// index 1.
/// </summary>
public class XMoreList : XList
{
    public List<SceneObject> elements { get; set; } = [];

    /// <summary>Creates an element from the template with the given index.</summary>
    public new Widget? AddElement(int index)
    {
        var widget = CreateElement(TemplateOf(index));
        if (widget is not null)
            Layout(isAdjustDepth);
        return widget;
    }

    public void AddElement(int index, int count)
    {
        AddElements(TemplateOf(index), count);
        Arrange();
    }

    private SceneObject? TemplateOf(int index) => index == 0 ? element : elements[index - 1];
}
