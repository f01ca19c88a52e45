namespace Movra.Game;

/// <summary>
/// Tabs: its direct children. The chosen one keeps its button pressed and shows the child "Select" of that button and
/// the button's <see cref="Button.Page"/>.
/// </summary>
public class UIToggleEx : TabButtons
{
    private const string Highlight = "Select";

    [NotInTemplate]
    public Button? currentTab { get; private set; }

    /// <summary>The tab that was chosen before the last choice.</summary>
    [NotInTemplate]
    public string? lastTabName { get; private set; }

    /// <summary>What runs after a tap, and after a choice by code if that asks for it.</summary>
    public List<Action> onToggle { get; } = [];

    public string GetFirstTabName() => FirstName();

    /// <summary>Chooses the tab whose button is being clicked.</summary>
    public void Click()
    {
        RememberTab();
        var clicked = Button.Current;
        foreach (var (_, button) in ActiveTabs())
            Toggle(button, button == clicked);
        Notify();
    }

    /// <summary>Shows one tab as chosen or not.</summary>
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

    /// <summary>Shows a tab as the chosen one without telling anybody.</summary>
    public void SetClickState(string tabName)
    {
        foreach (var (child, button) in ActiveTabs())
            Toggle(button, child.Name == tabName);
    }

    /// <summary>Chooses a tab by name.</summary>
    /// <param name="isFireEvent">Runs the callbacks as a tap does.</param>
    /// <returns>Whether there is such a tab; without one none is chosen.</returns>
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

    /// <summary>Makes this the only callback.</summary>
    public UIToggleEx SetListener(Action callback)
    {
        onToggle.Clear();
        onToggle.Add(callback);
        return this;
    }

    /// <summary>Switches a tab's button on or off.</summary>
    public bool SetTabEnable(string tabName, bool b)
    {
        if (FindTab(tabName) is not { } button)
            return false;
        if (!b)
            button.SetState(ButtonState.Disabled);
        else if (button.State == ButtonState.Disabled)
            button.SetState(ButtonState.Normal);
        button.Enabled = b;
        return true;
    }

    /// <summary>Makes a tab's button look pressed; it isn't chosen by that.</summary>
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
        if (Object.FindSubObject(tabName) is { } child && ButtonOf(child) is { } button)
            return button;
        ReportMissing(tabName);
        return null;
    }

    private static void ReportMissing(string tabName) => Log.Error("can not find the tab, tab name:" + tabName);
}
