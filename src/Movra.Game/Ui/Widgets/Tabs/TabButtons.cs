namespace Movra.Game;

/// <summary>
/// Base of groups of tabs or buttons. Each direct child is a button or contains one. Children that are added later are
/// included at the next selection.
/// </summary>
public abstract class TabButtons : Component
{
    private const string TabSound = "sound/click_button2_public";

    private readonly HashSet<SceneObject> m_knownTabs = [];

    /// <summary>Sets the click handlers of children that have been added since the last call.</summary>
    public void RefreshTab()
    {
        m_knownTabs.RemoveWhere(static child => child.IsDestroyed);
        foreach (var child in Object.GetSubObjects())
        {
            if (!m_knownTabs.Add(child))
                continue;
            if (FindButton(child) is { } button)
                SetUpButton(button);
            else
                Log.Error($"{child.Path}: a tab without a button");
        }
    }

    protected override void OnStarted() => RefreshTab();

    /// <summary>
    /// Returns the name of the first active child that has a button, or an empty text if there is none.
    /// </summary>
    protected string GetFirstActiveName() => ActiveTabs().Select(static tab => tab.Child.Name).FirstOrDefault("");

    /// <summary>
    /// Returns the active children and their buttons. The list is a copy, so callers can change the group while using
    /// it.
    /// </summary>
    protected List<(SceneObject Child, Button Button)> ActiveTabs()
    {
        var tabs = new List<(SceneObject, Button)>(Object.ChildCount);
        foreach (var child in Object.GetSubObjects())
            if (child.ActiveSelf && FindButton(child) is { } button)
                tabs.Add((child, button));
        return tabs;
    }

    protected static Button? FindButton(SceneObject child) => child.GetComponentInChildren<Button>();

    protected abstract void OnTabClick();

    private void SetUpButton(Button button)
    {
        button.SetListener(OnTabClick, TabSound);
        button.ReactsToPointer = false;
    }
}
