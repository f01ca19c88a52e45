namespace Movra.Game;

/// <summary>
/// A list with several templates: 0 is <see cref="XListBase.element"/>, those of <see cref="elements"/> follow.
/// </summary>
public class XMoreList : XList
{
    public List<SceneObject> elements { get; set; } = [];

    /// <summary>Makes one element from the template of an index.</summary>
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
