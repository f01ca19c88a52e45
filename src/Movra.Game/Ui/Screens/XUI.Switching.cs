namespace Movra.Game;

public abstract partial class XUI
{
    private readonly Dictionary<string, List<string>> m_switchGroups = [];

    /// <summary>
    /// Adds a child to a group. <see cref="SwitchUI(string, string, bool)"/> shows one child of a group at a time.
    /// </summary>
    public void AddSwitchUI(string group, string childName)
    {
        if (!m_switchGroups.TryGetValue(group, out var members))
            m_switchGroups.Add(group, members = []);
        members.Add(childName);
    }

    public void SwitchUI(string group, string childName) => SwitchUI(group, childName, true);

    /// <summary>Shows one child of a group and hides the others, at once or by fading.</summary>
    public void SwitchUI(string group, string childName, bool instant)
    {
        var isMember = false;
        foreach (var name in m_switchGroups.GetValueOrDefault(group) ?? [])
        {
            isMember |= name == childName;
            if (FindChild(name) is { } panel)
                ShowOrHide(panel, name == childName, instant);
        }
        if (!isMember)
            GlobalManager.LogError("can find ui, name:" + childName);
    }

    private static void ShowOrHide(SceneObject panel, bool show, bool instant)
    {
        if (instant)
        {
            // Stops an earlier fade, which would leave the panel transparent or hide it later.
            if (panel.GetComponent<AlphaTween>() is { } fade)
            {
                fade.ClearFinishedCallbacks();
                fade.Enabled = false;
                SetAlpha(panel, 1);
            }
            panel.SetActive(show);
        }
        else if (show)
        {
            panel.SetActive(true);
            SetAlpha(panel, 0);
            AlphaTween.Begin(panel, 0.3f, 1);
        }
        else if (panel.ActiveInHierarchy)
        {
            AlphaTween.Begin(panel, 0.2f, 0).AddFinishedCallback(() => panel.SetActive(false));
        }
    }

    private static void SetAlpha(SceneObject panel, float alpha)
    {
        if (panel.GetComponentInChildren<IHasAlpha>() is { } fading)
            fading.Alpha = alpha;
    }
}
