namespace Movra.Game;

/// <summary>
/// The strip of tabs at the top of an event screen. It scrolls if the tabs don't fit, and an arrow shows on each side
/// that has hidden tabs.
/// </summary>
public sealed class XEventTabs : Component
{
    private const float ScrollStep = 137, ArrowTolerance = 8;

    private readonly List<(EventTab Tab, ToggleItem Item)> _tabs = [];
    private Action<string> _tabChosen = static _ => { };
    private string _selected = "";
    private bool _redPointsFirst;

    /// <summary>The name of the leftmost tab; empty when there is none.</summary>
    public string FirstTabName => _tabs.Count > 0 ? _tabs[0].Tab.Name : "";

    private ScrollView TabScrollView => Object.GetWidget<ScrollView>("TogglePanel");

    /// <param name="redPointsFirst">Whether tabs with a badge come first.</param>
    public void Show(IEnumerable<EventTab> tabs, Action<string> chosen, bool redPointsFirst)
    {
        (_tabChosen, _redPointsFirst, _selected) = (chosen, redPointsFirst, "");
        Object.OnTap("preBtn", () => TabScrollView.ScrollBy(new Vector2(ScrollStep, 0)));
        Object.OnTap("nextBtn", () => TabScrollView.ScrollBy(new Vector2(-ScrollStep, 0)));
        TabScrollView.Moved = UpdateArrows;
        Fill(tabs);
        TabScrollView.ResetPosition();
    }

    /// <summary>
    /// Rebuilds the strip if the set of open tabs has changed. The selected tab stays in view.
    /// </summary>
    public void UpdateTabs(IEnumerable<EventTab> tabs)
    {
        var openTabs = tabs.ToList();
        if (openTabs.Select(static tab => tab.Name).ToHashSet().SetEquals(_tabs.Select(static entry => entry.Tab.Name)))
            return;
        Fill(openTabs);
        var selected = _selected;
        // Makes Select scroll to the tab.
        _selected = "";
        Select(selected);
    }

    /// <summary>Highlights a tab. Scrolls to it unless it was already selected.</summary>
    public void Select(string name)
    {
        foreach (var (tab, item) in _tabs)
        {
            item.Toggle(tab.Name == name);
            if (tab.Name == name && name != _selected)
                TabScrollView.Show(item.Root);
        }
        _selected = name;
        UpdatePoint();
    }

    public void UpdatePoint()
    {
        foreach (var (tab, item) in _tabs)
            item.ShowPoint(HasRedPoint(tab));
    }

    private static bool HasRedPoint(EventTab tab) =>
        tab.RedPointKey.Length > 0 && GlobalManager.main_actor!.GetGuideController().IsNeedHandle(tab.RedPointKey);

    private void Fill(IEnumerable<EventTab> tabs)
    {
        _tabs.Clear();
        Object.List("List").Refill([.. tabs.OrderBy(tab => _redPointsFirst && !HasRedPoint(tab))], (element, tab) =>
        {
            var item = new ToggleItem();
            item.Init(element, tab.Name);
            item.SetName(Localization.Get(tab.TextKey));
            item.SetIconSprite(tab.Icon);
            element.SetListener(() => _tabChosen(tab.Name), "sound/click_button2_public");
            _tabs.Add((tab, item));
        });
        // Four tabs fit without scrolling. With more tabs, the scroll arrows need space at the sides.
        var margin = _tabs.Count > 4 ? 47 : 10;
        (TabScrollView.Panel.Left, TabScrollView.Panel.Right) = (margin, margin);
        UpdateArrows();
    }

    private void UpdateArrows()
    {
        var (content, clip) = (TabScrollView.ContentBounds, TabScrollView.Panel.LocalRect);
        Object.SetActive("preBtn", content.X < clip.X - ArrowTolerance);
        Object.SetActive("nextBtn", content.Right > clip.Right + ArrowTolerance);
    }
}
