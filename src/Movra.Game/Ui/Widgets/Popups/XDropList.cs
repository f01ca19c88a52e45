namespace Movra.Game;

/// <summary>A button that opens a list to choose from. Of those of one group, one at most is open.</summary>
public partial class XDropList : XUIBehaviour
{
    public const string OpenDropList = "OpenDropList";

    private const int Gap = 10;

    private Panel? m_parentPanel;

    /// <summary>What opens; its child "list" holds the rows.</summary>
    public SceneObject? dropSp { get; set; }

    /// <summary>The row that is chosen when the list is filled.</summary>
    public int defaultIndex { get; set; }

    public string dropListGroup { get; set; } = "";

    /// <summary>The chosen row: its object as "cell" and its item as "data".</summary>
    [NotInTemplate]
    public JsonTree? selectItem { get; set; }

    public XList? dropList => dropSp.FindWidget<XList>("list");

    /// <summary>The panel that the list has to fit into.</summary>
    public Panel? parentPanel =>
        m_parentPanel != null ? m_parentPanel : m_parentPanel = Object.GetComponentInParent<Panel>();

    /// <summary>An object elsewhere that the list opens on, in front of what would cover it.</summary>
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

    /// <summary>Hears that a list was clicked, and closes this one if that belongs to the same group.</summary>
    public void OpenList(XEvent e)
    {
        if (e.ps.GetSceneObject("go")?.GetComponent<XDropList>() is { } other && other != this
            && other.dropListGroup == dropListGroup)
            dropSp?.SetActive(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.SetListener(Switch);
        GlobalManager.main_actor?.FindEventController()?.SetEventListener(OpenDropList, this, OpenList);
    }

    private void Switch()
    {
        if (dropSp == null)
            return;
        dropSp.SetActive(!dropSp.ActiveSelf);
        if (dropSp.ActiveSelf)
            KeepInPanel();
        if (GlobalManager.main_actor?.FindEventController() is { } events)
            events.FireEvent(OpenDropList, JsonTree.Create("go", Object));
    }

    /// <summary>A list that would reach below its panel opens above the button.</summary>
    private void KeepInPanel()
    {
        if (dropSp!.GetComponentInChildren<Widget>() is not { } shown || parentPanel is not { } panel)
            return;
        shown.Nudge = Vector2.Zero;
        var bottom = panel.Transform.InverseTransformPoint(shown.WorldCorners[0]).Y;
        if (bottom < panel.LocalRect.Y)
            shown.Nudge = new Vector2(0, shown.Height + Object.Need<LayoutBox>().Height + Gap);
    }
}
