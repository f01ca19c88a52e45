namespace Movra.Game;

/// <summary>
/// The strip of tabs above the events. It scrolls when they don't fit, and an arrow shows on each side that has more.
/// </summary>
public sealed class XEventTabs : Component
{
    private const float Step = 137, Slack = 8;

    private readonly List<(EventTab Tab, ToggleItem Item)> _tabs = [];
    private Action<string> _chosen = static _ => { };
    private string _selected = "";
    private bool _urgentFirst;

    /// <summary>The name of the leftmost tab; empty when there is none.</summary>
    public string First => _tabs.Count > 0 ? _tabs[0].Tab.Name : "";

    private ScrollView Strip => Object.GetWidget<ScrollView>("TogglePanel");

    /// <param name="urgentFirst">Tabs with a red point stand before the others.</param>
    public void Show(IEnumerable<EventTab> tabs, Action<string> chosen, bool urgentFirst)
    {
        (_chosen, _urgentFirst, _selected) = (chosen, urgentFirst, "");
        Object.OnTap("preBtn", () => Strip.ScrollBy(new Vector2(Step, 0)));
        Object.OnTap("nextBtn", () => Strip.ScrollBy(new Vector2(-Step, 0)));
        Strip.Moved = ShowToggleBtn;
        Fill(tabs);
        Strip.ResetPosition();
    }

    /// <summary>
    /// Shows the tabs anew if others are open than before. The chosen one stays so, and the strip where it is.
    /// </summary>
    public void Renew(IEnumerable<EventTab> tabs)
    {
        var open = tabs.ToList();
        if (open.Select(static tab => tab.Name).ToHashSet().SetEquals(_tabs.Select(static entry => entry.Tab.Name)))
            return;
        Fill(open);
        Select(_selected);
    }

    /// <summary>Lights a tab, and brings another than before into sight.</summary>
    public void Select(string name)
    {
        foreach (var (tab, item) in _tabs)
        {
            item.Toggle(tab.Name == name);
            if (tab.Name == name && name != _selected)
                Strip.Show(item.Root);
        }
        _selected = name;
        UpdatePoint();
    }

    public void UpdatePoint()
    {
        foreach (var (tab, item) in _tabs)
            item.ShowPoint(IsUrgent(tab));
    }

    private static bool IsUrgent(EventTab tab) =>
        tab.Node.Length > 0 && GlobalManager.main_actor!.GetGuideController().IsNeedHandle(tab.Node);

    private void Fill(IEnumerable<EventTab> tabs)
    {
        _tabs.Clear();
        Object.List("List").Refill([.. tabs.OrderBy(tab => _urgentFirst && !IsUrgent(tab))], (element, tab) =>
        {
            var item = new ToggleItem();
            item.Init(element, tab.Name);
            item.SetName(Localization.Get(tab.Text));
            item.SetIconSprite(tab.Icon);
            element.SetListener(() => _chosen(tab.Name), "sound/click_button2_public");
            _tabs.Add((tab, item));
        });
        // Four tabs fit between the arrows.
        var side = _tabs.Count > 4 ? 47 : 10;
        (Strip.Panel.Left, Strip.Panel.Right) = (side, side);
        ShowToggleBtn();
    }

    private void ShowToggleBtn()
    {
        var (content, clip) = (Strip.ContentBounds, Strip.Panel.LocalRect);
        Object.SetActive("preBtn", content.X < clip.X - Slack);
        Object.SetActive("nextBtn", content.Right > clip.Right + Slack);
    }
}
