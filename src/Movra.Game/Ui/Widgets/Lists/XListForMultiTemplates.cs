namespace Movra.Game;

/// <summary>A list with several templates, whose names begin the names of their elements.</summary>
public class XListForMultiTemplates : XList
{
    public List<SceneObject>? TemplateList { get; set; }

    /// <summary>Makes one element from the template of an index; null when there is none.</summary>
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
