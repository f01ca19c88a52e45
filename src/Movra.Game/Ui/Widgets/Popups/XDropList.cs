namespace Movra.Game;

/// <summary>A button that opens a list to choose from. In each group, only one list is open at a time.</summary>
public partial class XDropList : XUIBehaviour
{
    public const string OpenDropList = "OpenDropList";

    private const int Gap = 10;

    private Panel? m_parentPanel;

    /// <summary>The object that is shown when the list opens. Its child "list" contains the rows.</summary>
    public SceneObject? dropSp { get; set; }

    /// <summary>The index of the row that is selected when the list is filled.</summary>
    public int defaultIndex { get; set; }

    public string dropListGroup { get; set; } = "";

    /// <summary>The selected row, with its object as "cell" and its item as "data".</summary>
    [NotInTemplate]
    public JsonTree? selectItem { get; set; }

    public XList? dropList => dropSp.FindWidget<XList>("list");

    /// <summary>The panel that the list has to fit into.</summary>
    public Panel? parentPanel =>
        m_parentPanel != null ? m_parentPanel : m_parentPanel = Object.GetComponentInParent<Panel>();

    /// <summary>The object into which the opened list is moved, so that other widgets don't cover the list.</summary>
    [NotInTemplate]
    public SceneObject? ListPanel
    {
        get;
        set
        {
            field = value;
            if (dropSp != null)
                SceneObjectEx.SetParent(dropSp, value);
        }
    }

    /// <summary>
    /// Called when a drop-down list has been clicked. Closes this list if the clicked list is another one of the same
    /// group.
    /// </summary>
    public void OpenList(XEvent e)
    {
        if (e.ps.GetSceneObject("go")?.GetComponent<XDropList>() is { } other && other != this
            && other.dropListGroup == dropListGroup)
            dropSp?.SetActive(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.SetListener(ToggleList);
        GlobalManager.main_actor?.FindEventController()?.SetEventListener(OpenDropList, this, OpenList);
    }

    // Closes the list together with its screen.
    protected override void OnDisabled()
    {
        if (dropSp != null)
            dropSp.SetActive(false);
        base.OnDisabled();
    }

    private void ToggleList()
    {
        if (dropSp == null)
            return;
        dropSp.SetActive(!dropSp.ActiveSelf);
        if (dropSp.ActiveSelf)
            KeepInPanel();
        if (GlobalManager.main_actor?.FindEventController() is { } events)
            events.FireEvent(OpenDropList, JsonTree.Create("go", Object));
    }

    /// <summary>Opens the list above the button if it would otherwise extend below its panel.</summary>
    private void KeepInPanel()
    {
        if (dropSp!.GetComponentInChildren<Widget>() is not { } listWidget || parentPanel is not { } panel)
            return;
        listWidget.Nudge = Vector2.Zero;
        var bottom = panel.Transform.InverseTransformPoint(listWidget.WorldCorners[0]).Y;
        if (bottom < panel.LocalRect.Y)
            listWidget.Nudge = new Vector2(0, listWidget.Height + Object.Need<LayoutBox>().Height + Gap);
    }
}
