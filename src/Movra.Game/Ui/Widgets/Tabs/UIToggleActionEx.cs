namespace Movra.Game;

/// <summary>
/// A group of buttons that only reports which button is selected. Its callbacks have to change how the buttons look.
/// </summary>
public class UIToggleActionEx : TabButtons
{
    /// <summary>The last button for which <see cref="Toggle"/> was called, selected or not.</summary>
    [NotInTemplate]
    public Button? curButton { get; private set; }

    [NotInTemplate]
    public string? lastButtonName { get; private set; }

    /// <summary>Called for each button. Receives the button and whether it is selected.</summary>
    [NotInTemplate]
    public Action<Button, bool>? OnToggleAction { get; set; }

    /// <summary>Called with the name of the selected button.</summary>
    [NotInTemplate]
    public Action<string>? OnClickAction { get; set; }

    public string GetFirstButtonName() => GetFirstActiveName();

    /// <summary>Selects the button that is being clicked.</summary>
    public void OnClick()
    {
        var clicked = Button.Current;
        if (Select((_, button) => button == clicked))
            OnClickAction?.Invoke(clicked!.Name);
    }

    /// <summary>Reports to <see cref="OnToggleAction"/> whether a button is selected.</summary>
    public void Toggle(Button button, bool state)
    {
        curButton = button;
        OnToggleAction?.Invoke(button, state);
    }

    /// <summary>Selects a button by its name, without calling <see cref="OnClickAction"/>.</summary>
    public void SetClickState(string tabName)
    {
        foreach (var (child, button) in ActiveTabs())
            Toggle(button, child.Name == tabName);
    }

    /// <summary>Selects a button by its name, as a click does.</summary>
    public bool SetTab(string btnName)
    {
        RefreshTab();
        var isFound = Select((child, _) => child.Name == btnName);
        if (isFound)
            OnClickAction?.Invoke(btnName);
        else
            Log.Error("can not find the button:" + btnName);
        return isFound;
    }

    public void SetListener(Action<string>? onClick, Action<Button, bool>? onToggle) =>
        (OnClickAction, OnToggleAction) = (onClick, onToggle);

    protected override void OnTabClick() => OnClick();

    private bool Select(Func<SceneObject, Button, bool> isChosen)
    {
        if (curButton != null)
            lastButtonName = curButton.Name;
        var isFound = false;
        foreach (var (child, button) in ActiveTabs())
        {
            var state = isChosen(child, button);
            isFound |= state;
            Toggle(button, state);
        }
        return isFound;
    }
}
