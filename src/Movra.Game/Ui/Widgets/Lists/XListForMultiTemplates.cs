namespace Movra.Game;

/// <summary>A list with several templates. The name of each element starts with the name of its template.</summary>
public class XListForMultiTemplates : XList
{
    public List<SceneObject>? TemplateList { get; set; }

    /// <summary>
    /// Creates an element from the template with the given index. Returns null if there is no such template.
    /// </summary>
    public Widget? AddElementByIndex(int index)
    {
        if (TemplateList is null || index < 0 || index >= TemplateList.Count)
            return null;
        var template = TemplateList[index];
        var widget = CreateElement(template, template.Name);
        if (widget is not null)
            Layout(isAdjustDepth);
        return widget;
    }
}
