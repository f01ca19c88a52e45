namespace Movra.Game;

/// <summary>
/// A strip of tabs in a horizontal scroll view. Arrow buttons beside it step by one tab and show only while there is
/// more on their side.
/// </summary>
public class UICenterXListExtend : Component
{
    private const string TabSound = "sound/click_button2_public";

    private ScrollView m_toggleScrollView = null!;
    private Alignment alignment;
    private Action<string>? m_cb;

    /// <summary>The side at which a tab stands that is chosen by code.</summary>
    public enum Alignment
    {
        left = 0,
        right = 1,
    }

    /// <summary>The tabs; null for the first list on this object or below it.</summary>
    public XList? toggleList { get; set; }

    public List<ToggleItem> ToggleItems { get; } = [];

    /// <summary>The arrows; null for the children "preBtn" and "nextBtn" of the parent.</summary>
    public SceneObject? preBtn { get; set; }

    public SceneObject? nextBtn { get; set; }

    /// <summary>How far the strip can be scrolled; 0 when all tabs are in view.</summary>
    private float Longest =>
        ToggleItems.Count == 0
            ? 0
            : Math.Max(0, EdgesOf(ToggleItems.Count - 1).Right - m_toggleScrollView.Panel.ViewSize.X);

    /// <summary>From one tab to the next.</summary>
    private float Step => ToggleItems.Count < 2 ? 0 : EdgesOf(1).Left;

    private float Scrolled => m_toggleScrollView.Panel.ClipOffset.X;

    /// <summary>Takes over the list's elements as tabs, by their names. Call it once the list is filled.</summary>
    /// <param name="clickCallBack">Hears the name of the chosen tab.</param>
    public void Init(Action<string>? clickCallBack, Alignment alignment)
    {
        (m_cb, this.alignment) = (clickCallBack, alignment);
        ScrollTo(0, instant: true);
        UpdateToggle();
    }

    /// <summary>Takes over the list's elements anew.</summary>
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

    /// <summary>Scrolls to a tab and chooses it.</summary>
    public void SetTab(string btnName, float selectOffset = 0)
    {
        CenterTo(btnName, true, selectOffset);
        ToggleOnClick(btnName);
    }

    /// <summary>Scrolls so that a tab stands at its side of the view.</summary>
    /// <param name="selectOffset">Units that it stands further inside.</param>
    public void CenterTo(string btnName, bool instant, float selectOffset = 0)
    {
        var index = ToggleItems.FindIndex(item => item.Name == btnName);
        if (index < 0)
            return;
        var (left, right) = EdgesOf(index);
        var view = m_toggleScrollView.Panel.ViewSize.X;
        if (right <= view)
            ScrollTo(0, instant);
        else
            ScrollTo(alignment == Alignment.left ? left - selectOffset : right - view + selectOffset, instant);
    }

    /// <summary>Chooses the tab whose button is being clicked.</summary>
    public void ToggleOnClick()
    {
        if (Button.Current is { } clicked)
            ToggleOnClick(clicked.Name);
    }

    public void ToggleOnClick(string btnName)
    {
        foreach (var item in ToggleItems)
            item.Toggle(item.Name == btnName);
        m_cb?.Invoke(btnName);
    }

    protected override void OnCreated()
    {
        m_toggleScrollView = Object.CheckAddComponent<ScrollView>();
        m_toggleScrollView.Moved = ShowArrows;
        if (toggleList == null)
            toggleList = Object.GetComponentInChildren<XList>();
        preBtn ??= Object.Parent?.FindSubObject("preBtn");
        nextBtn ??= Object.Parent?.FindSubObject("nextBtn");
        preBtn.SetListener(() => ScrollTo(Scrolled - Step, instant: false));
        nextBtn.SetListener(() => ScrollTo(Scrolled + Step, instant: false));
    }

    /// <summary>Where a tab begins and ends, counted from the first one's left edge.</summary>
    private (float Left, float Right) EdgesOf(int index)
    {
        var start = RectOf(0).X;
        var tab = RectOf(index);
        return (tab.X - start, tab.Right - start);

        Rect RectOf(int i) => WidgetEx.RectIn(m_toggleScrollView, ToggleItems[i].Root.Need<Widget>().WorldCorners);
    }

    private void ScrollTo(float place, bool instant) =>
        m_toggleScrollView.ScrollBy(new Vector2(Scrolled - Math.Clamp(place, 0, Longest), 0), instant);

    private void ShowArrows()
    {
        preBtn?.SetActive(Scrolled > 0.5f);
        nextBtn?.SetActive(Scrolled < Longest - 0.5f);
    }
}
