namespace Movra.Game;

/// <summary>
/// A list entry that can be expanded and collapsed. The entry adapts its size to its visible parts, and then rearranges
/// the list that contains it. If the entry is a column, the column arranges the parts.
/// </summary>
public class XTree : Component
{
    /// <summary>Called after each update. Receives whether the entry is expanded.</summary>
    [NotInTemplate]
    public XUIBehaviour.BoolDelegate? m_cb { get; set; }

    [NotInTemplate]
    public bool isExpand { get; set; }

    public SceneObject? header { get; set; }

    /// <summary>The part that is hidden while the entry is collapsed.</summary>
    public SceneObject? content { get; set; }

    /// <summary>The button that expands and collapses the entry. It rotates to show the state.</summary>
    public SceneObject? switchButton { get; set; }

    /// <summary>The height of the collapsed entry, which is the entry's height when it was created.</summary>
    [NotInTemplate]
    public int NormalH { get; private set; }

    /// <summary>
    /// Shows the current state, adapts the entry's size and calls the callback. Call it after changing the content.
    /// </summary>
    public void UpdateUI()
    {
        ShowState();
        AdjustSizeByChildren();
        m_cb?.Invoke(isExpand);
    }

    public void AdjustSizeByChildren()
    {
        if (Object.GetComponent<Widget>() is not { ParentBox: { } container } widget)
            return;
        if (widget is LayoutGroup group)
            group.Reposition();
        else
            SetRectKeepingChildren(widget, isExpand ? GetVisibleBounds() : GetCollapsedRect(widget.LocalRect));
        container.Object.GetComponent<XList>()?.Layout(true);
    }

    protected override void OnCreated()
    {
        NormalH = Object.GetComponent<Widget>()?.Height ?? 0;
        switchButton.SetListener(() =>
        {
            isExpand = !isExpand;
            UpdateUI();
        });
        ShowState();
    }

    protected override void OnStarted() => UpdateUI();

    private void ShowState()
    {
        content?.SetScale(isExpand ? 1 : 0);
        if (switchButton != null)
            switchButton.Transform.LocalEulerAngles = new Vector3(0, 0, isExpand ? -90 : 0);
    }

    private Rect GetCollapsedRect(Rect rect) => rect with { Y = rect.Top - NormalH, Height = NormalH };

    private IEnumerable<SceneObject> VisibleChildren =>
        Object.GetSubObjects().Where(static child => child.ActiveSelf && child.Transform.LocalScale != Vector3.Zero);

    private Rect GetVisibleBounds()
    {
        var bounds = VisibleChildren.Select(child => WidgetTree.GetBounds(child, Object))
            .Where(static rect => rect.Width > 0 || rect.Height > 0).ToList();
        return bounds.Count == 0 ? default
            : Rect.FromEdges(
                bounds.Min(static rect => rect.X), bounds.Min(static rect => rect.Y),
                bounds.Max(static rect => rect.Right), bounds.Max(static rect => rect.Top));
    }

    /// <summary>
    /// Moves and resizes the widget to a rectangle in its own space. Its visible children stay where they are.
    /// </summary>
    private void SetRectKeepingChildren(Widget widget, Rect rect)
    {
        if (rect == default)
            return;
        var positions = VisibleChildren.Select(static child => (child, child.Transform.Position)).ToList();
        var corner = Transform.LocalPosition + new Vector3(rect.X, rect.Y, 0) * Transform.LocalScale;
        widget.SetRect(corner.X, corner.Y, rect.Width, rect.Height);
        foreach (var (child, position) in positions)
            child.Transform.Position = position;
    }
}
