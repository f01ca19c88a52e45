namespace Movra.Game;

/// <summary>A button that opens a list to choose from.</summary>
public partial class XDropList : XUIBehaviour
{
    /// <summary>What opens; its child "list" holds the rows.</summary>
    public SceneObject? dropSp { get; set; }

    /// <summary>The row that is chosen when the list is filled.</summary>
    public int defaultIndex { get; set; }

    /// <summary>The chosen row: its object as "cell" and its item as "data".</summary>
    [NotInTemplate]
    public JsonTree? selectItem { get; set; }

    public XList? dropList => dropSp.GetWidget<XList>("list");
}
