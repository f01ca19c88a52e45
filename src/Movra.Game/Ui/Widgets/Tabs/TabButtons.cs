namespace Movra.Game;

/// <summary>
/// Base of the groups whose direct children are buttons or hold one each. Children may come later: they are taken in at
/// the next selection.
/// </summary>
public abstract class TabButtons : Component
{
    private const string TabSound = "sound/click_button2_public";

    private readonly HashSet<SceneObject> m_wired = [];

    /// <summary>Makes the group hear the buttons of children that it doesn't know yet.</summary>
    public void RefreshTab()
    {
        m_wired.RemoveWhere(static child => child.IsDestroyed);
        foreach (var child in Object.GetSubObjects())
        {
            if (!m_wired.Add(child))
                continue;
            if (ButtonOf(child) is { } button)
                Wire(button);
            else
                Log.Error($"{child.Path}: a tab without a button");
        }
    }

    protected override void OnStarted() => RefreshTab();

    /// <summary>The name of the first active child that has a button; empty when there is none.</summary>
    protected string FirstName() => ActiveTabs().Select(static tab => tab.Child.Name).FirstOrDefault("");

    /// <summary>The active children with their buttons. Callers may change the group meanwhile.</summary>
    protected List<(SceneObject Child, Button Button)> ActiveTabs()
    {
        var tabs = new List<(SceneObject, Button)>(Object.ChildCount);
        foreach (var child in Object.GetSubObjects())
            if (child.ActiveSelf && ButtonOf(child) is { } button)
                tabs.Add((child, button));
        return tabs;
    }

    protected static Button? ButtonOf(SceneObject child) => child.GetComponentInChildren<Button>();

    protected abstract void OnTabClick();

    private void Wire(Button button)
    {
        button.SetListener(OnTabClick, TabSound);
        button.RevertsByItself = false;
    }
}
