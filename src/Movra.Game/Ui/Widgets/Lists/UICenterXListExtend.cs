namespace Movra.Game;

/// <summary>
/// A strip of tabs in a horizontal scroll view. Arrow buttons on both sides scroll by one tab; each is only visible
/// while there are more tabs on its side.
/// </summary>
public class UICenterXListExtend : Component
{
    private const string TabSound = "sound/click_button2_public";

    private ScrollView m_toggleScrollView = null!;
    private Alignment alignment;
    private Action<string>? m_cb;

    /// <summary>The side of the view to which <see cref="CenterTo"/> scrolls a tab.</summary>
    public enum Alignment
    {
        left = 0,
        right = 1,
    }

    /// <summary>The list of tabs. If not set, the first list on or below this object is used.</summary>
    public XList? toggleList { get; set; }

    public List<ToggleItem> ToggleItems { get; } = [];

    /// <summary>The left arrow. If not set, the parent's child "preBtn" is used.</summary>
    public SceneObject? preBtn { get; set; }

    public SceneObject? nextBtn { get; set; }

    /// <summary>The largest scroll offset; 0 if all tabs fit into the view.</summary>
    private float MaxScroll =>
        ToggleItems.Count == 0
            ? 0
            : Math.Max(0, GetTabEdges(ToggleItems.Count - 1).Right - m_toggleScrollView.Panel.ViewSize.X);

    /// <summary>The distance from one tab to the next.</summary>
    private float TabDistance => ToggleItems.Count < 2 ? 0 : GetTabEdges(1).Left;

    private float ScrollOffset => m_toggleScrollView.Panel.ClipOffset.X;

    /// <summary>Uses the list's elements as tabs, identified by their names. Call it after filling the list.</summary>
    /// <param name="clickCallBack">Called with the name of the selected tab.</param>
    public void Init(Action<string>? clickCallBack, Alignment alignment)
    {
        (m_cb, this.alignment) = (clickCallBack, alignment);
        ScrollTo(0, instant: true);
        UpdateToggle();
    }

    /// <summary>Reads the tabs from the list again.</summary>
    public void UpdateToggle()
    {
        ToggleItems.Clear();
        foreach (var widget in toggleList ?? Enumerable.Empty<Widget>())
        {
            var item = new ToggleItem();
            item.Init(widget.Object, widget.Object.Name);
            widget.Object.SetListener(ToggleOnClick, TabSound);
            ToggleItems.Add(item);
        }
        ShowArrows();
    }

    /// <summary>Scrolls to a tab and selects it.</summary>
    public void SetTab(string tabName, float selectOffset = 0)
    {
        CenterTo(tabName, true, selectOffset);
        ToggleOnClick(tabName);
    }

    /// <summary>
    /// Scrolls a tab to the left or right side of the view, depending on the alignment. Scrolls to the start instead if
    /// the tab is visible there.
    /// </summary>
    /// <param name="selectOffset">The distance in units between the tab and that side.</param>
    public void CenterTo(string tabName, bool instant, float selectOffset = 0)
    {
        var index = ToggleItems.FindIndex(item => item.Name == tabName);
        if (index < 0)
            return;
        var (left, right) = GetTabEdges(index);
        var view = m_toggleScrollView.Panel.ViewSize.X;
        if (right <= view)
            ScrollTo(0, instant);
        else
            ScrollTo(alignment == Alignment.left ? left - selectOffset : right - view + selectOffset, instant);
    }

    /// <summary>Selects the tab whose button is being clicked.</summary>
    public void ToggleOnClick()
    {
        if (Button.Current is { } clicked)
            ToggleOnClick(clicked.Name);
    }

    /// <summary>Selects a tab by its name, without scrolling to it.</summary>
    public void ToggleOnClick(string tabName)
    {
        foreach (var item in ToggleItems)
            item.Toggle(item.Name == tabName);
        m_cb?.Invoke(tabName);
    }

    protected override void OnCreated()
    {
        m_toggleScrollView = Object.CheckAddComponent<ScrollView>();
        m_toggleScrollView.Moved = ShowArrows;
        if (toggleList == null)
            toggleList = Object.GetComponentInChildren<XList>();
        preBtn ??= Object.Parent?.FindSubObject("preBtn");
        nextBtn ??= Object.Parent?.FindSubObject("nextBtn");
        preBtn.SetListener(() => ScrollTo(ScrollOffset - TabDistance, instant: false));
        nextBtn.SetListener(() => ScrollTo(ScrollOffset + TabDistance, instant: false));
    }

    /// <summary>Returns a tab's left and right edges, measured from the first tab's left edge.</summary>
    private (float Left, float Right) GetTabEdges(int index)
    {
        var start = RectOf(0).X;
        var tab = RectOf(index);
        return (tab.X - start, tab.Right - start);

        Rect RectOf(int i) =>
            WidgetEx.ToScrollViewSpace(m_toggleScrollView, ToggleItems[i].Root.Need<Widget>().WorldCorners);
    }

    private void ScrollTo(float offset, bool instant) =>
        m_toggleScrollView.ScrollBy(new Vector2(ScrollOffset - Math.Clamp(offset, 0, MaxScroll), 0), instant);

    private void ShowArrows()
    {
        preBtn?.SetActive(ScrollOffset > 0.5f);
        nextBtn?.SetActive(ScrollOffset < MaxScroll - 0.5f);
    }
}
