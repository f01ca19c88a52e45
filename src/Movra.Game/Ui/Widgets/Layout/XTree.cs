namespace Movra.Game;

/// <summary>
/// An entry that opens and closes. Its widget grows around what it shows, and the list around it makes room. On a
/// column it needs no places for its parts: that closes up by itself.
/// </summary>
public class XTree : Component
{
    /// <summary>Hears after each update whether the entry is open.</summary>
    [NotInTemplate]
    public XUIBehaviour.BoolDelegate? m_cb { get; set; }

    [NotInTemplate]
    public bool isExpand { get; set; }

    public SceneObject? header { get; set; }

    /// <summary>What is folded away while the entry is closed.</summary>
    public SceneObject? content { get; set; }

    /// <summary>It turns to show the state.</summary>
    public SceneObject? switchButton { get; set; }

    /// <summary>The height while closed: that of the template.</summary>
    [NotInTemplate]
    public int NormalH { get; private set; }

    /// <summary>Shows the state, and fits the entry to content that has changed.</summary>
    public void UpdateUI()
    {
        ShowState();
        AdjustSizeByChildren();
        m_cb?.Invoke(isExpand);
    }

    public void AdjustSizeByChildren()
    {
        if (Object.GetComponent<Widget>() is not { ParentBox: { } around } own)
            return;
        if (own is LayoutGroup group)
            group.Reposition();
        else
            Fit(own, isExpand ? BoundsOfShown() : Closed(own.LocalRect));
        around.Object.GetComponent<XList>()?.Layout(true);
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

    private Rect Closed(Rect r) => r with { Y = r.Top - NormalH, Height = NormalH };

    private IEnumerable<SceneObject> Shown =>
        Object.GetSubObjects().Where(static child => child.ActiveSelf && child.Transform.LocalScale != Vector3.Zero);

    private Rect BoundsOfShown()
    {
        var bounds = Shown.Select(child => WidgetTree.Bounds(child, Object))
            .Where(static r => r.Width > 0 || r.Height > 0).ToList();
        return bounds.Count == 0 ? default
            : Rect.FromEdges(
                bounds.Min(static r => r.X), bounds.Min(static r => r.Y), bounds.Max(static r => r.Right),
                bounds.Max(static r => r.Top));
    }

    /// <summary>Gives the widget a rectangle of its own space; what it shows stays where it is.</summary>
    private void Fit(Widget own, Rect rect)
    {
        if (rect == default)
            return;
        var places = Shown.Select(static child => (child, child.Transform.Position)).ToList();
        var corner = Transform.LocalPosition + new Vector3(rect.X, rect.Y, 0) * Transform.LocalScale;
        own.SetRect(corner.X, corner.Y, rect.Width, rect.Height);
        foreach (var (child, place) in places)
            child.Transform.Position = place;
    }
}
