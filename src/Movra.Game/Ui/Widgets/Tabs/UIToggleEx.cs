namespace Movra.Game;

/// <summary>
/// A group of tabs, which are its direct children. The button of the selected tab stays pressed, and its child "Select"
/// and its <see cref="Button.Page"/> are shown.
/// </summary>
public class UIToggleEx : TabButtons
{
    private const string Highlight = "Select";

    [NotInTemplate]
    public Button? currentTab { get; private set; }

    /// <summary>The name of the tab that was selected before the last selection.</summary>
    [NotInTemplate]
    public string? lastTabName { get; private set; }

    /// <summary>Called after each click, and also by <see cref="SetTab"/> unless <c>isFireEvent</c> is false.</summary>
    public List<Action> onToggle { get; } = [];

    public string GetFirstTabName() => GetFirstActiveName();

    /// <summary>Selects the tab whose button is being clicked.</summary>
    public void Click()
    {
        RememberTab();
        var clicked = Button.Current;
        foreach (var (_, button) in ActiveTabs())
            Toggle(button, button == clicked);
        Notify();
    }

    /// <summary>Shows a tab as selected or not selected.</summary>
    public void Toggle(Button button, bool state)
    {
        if (button.Page != null)
            button.Page.SetActive(state);
        button.Object.FindSubObject(Highlight)?.SetActive(state);
        if (state)
        {
            button.SetState(ButtonState.Pressed);
            currentTab = button;
        }
        else if (button.State != ButtonState.Disabled)
        {
            button.SetState(ButtonState.Normal);
        }
    }

    /// <summary>Shows a tab as selected, without calling the callbacks.</summary>
    public void SetClickState(string tabName)
    {
        foreach (var (child, button) in ActiveTabs())
            Toggle(button, child.Name == tabName);
    }

    /// <summary>Selects a tab by its name.</summary>
    /// <param name="isFireEvent">Whether the callbacks are called, as after a click.</param>
    /// <returns>Whether the tab exists. If it doesn't, no tab is selected.</returns>
    public bool SetTab(string tabName, bool isFireEvent = true)
    {
        RefreshTab();
        RememberTab();
        var isFound = false;
        foreach (var (child, button) in ActiveTabs())
        {
            isFound |= child.Name == tabName;
            Toggle(button, child.Name == tabName);
        }
        if (!isFound)
            ReportMissing(tabName);
        if (isFireEvent)
            Notify();
        return isFound;
    }

    /// <summary>Replaces all callbacks with the given one.</summary>
    public UIToggleEx SetListener(Action callback)
    {
        onToggle.Clear();
        onToggle.Add(callback);
        return this;
    }

    /// <summary>Enables or disables a tab's button. Returns whether the tab exists.</summary>
    public bool SetTabEnable(string tabName, bool enabled)
    {
        if (FindTab(tabName) is not { } button)
            return false;
        if (!enabled)
            button.SetState(ButtonState.Disabled);
        else if (button.State == ButtonState.Disabled)
            button.SetState(ButtonState.Normal);
        button.Enabled = enabled;
        return true;
    }

    /// <summary>
    /// Makes a tab's button look pressed if <c>isPress</c> is true. Doesn't select the tab. Returns whether the tab
    /// exists.
    /// </summary>
    public bool SetTabState(string tabName, bool isPress)
    {
        if (FindTab(tabName) is not { } button)
            return false;
        if (isPress && button.State != ButtonState.Disabled)
            button.SetState(ButtonState.Pressed);
        return true;
    }

    protected override void OnTabClick() => Click();

    private void RememberTab()
    {
        if (currentTab != null)
            lastTabName = currentTab.Name;
    }

    private void Notify()
    {
        foreach (var callback in onToggle.ToArray())
            callback();
    }

    private Button? FindTab(string tabName)
    {
        if (Object.FindSubObject(tabName) is { } child && FindButton(child) is { } button)
            return button;
        ReportMissing(tabName);
        return null;
    }

    private static void ReportMissing(string tabName) => Log.Error("can not find the tab, tab name:" + tabName);
}
