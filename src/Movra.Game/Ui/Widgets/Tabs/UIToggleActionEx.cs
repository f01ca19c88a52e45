namespace Movra.Game;

/// <summary>A group of buttons that only tells which one was chosen; how they look is up to its callbacks.</summary>
public class UIToggleActionEx : TabButtons
{
    [NotInTemplate]
    public Button? curButton { get; private set; }

    [NotInTemplate]
    public string? lastButtonName { get; private set; }

    /// <summary>Hears of every button whether it is the chosen one.</summary>
    [NotInTemplate]
    public Action<Button, bool>? OnToggleAction { get; set; }

    /// <summary>Hears the name of the chosen button.</summary>
    [NotInTemplate]
    public Action<string>? OnClickAction { get; set; }

    public string GetFirstButtonName() => FirstName();

    /// <summary>Chooses the button that is being clicked.</summary>
    public void OnClick()
    {
        var clicked = Button.Current;
        if (Choose((_, button) => button == clicked))
            OnClickAction?.Invoke(clicked!.Name);
    }

    public void Toggle(Button button, bool state)
    {
        curButton = button;
        OnToggleAction?.Invoke(button, state);
    }

    /// <summary>Tells of a choice without a click.</summary>
    public void SetClickState(string tabName)
    {
        foreach (var (child, button) in ActiveTabs())
            Toggle(button, child.Name == tabName);
    }

    /// <summary>Chooses a button by name, as a tap does.</summary>
    public bool SetTab(string btnName)
    {
        RefreshTab();
        var isFound = Choose((child, _) => child.Name == btnName);
        if (isFound)
            OnClickAction?.Invoke(btnName);
        else
            Log.Error("can not find the button:" + btnName);
        return isFound;
    }

    public void SetListener(Action<string>? onClick, Action<Button, bool>? onToggle) =>
        (OnClickAction, OnToggleAction) = (onClick, onToggle);

    protected override void OnTabClick() => OnClick();

    private bool Choose(Func<SceneObject, Button, bool> isChosen)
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
