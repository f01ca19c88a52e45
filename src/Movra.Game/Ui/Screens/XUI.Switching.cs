namespace Movra.Game;

public abstract partial class XUI
{
    private readonly Dictionary<string, List<string>> m_switchUIs = [];

    /// <summary>
    /// Adds a child to a group. <see cref="SwitchUI(string, string, bool)"/> shows one child of a group at a time.
    /// </summary>
    public void AddSwitchUI(string group, string uiName)
    {
        if (!m_switchUIs.TryGetValue(group, out var members))
            m_switchUIs.Add(group, members = []);
        members.Add(uiName);
    }

    public void SwitchUI(string group, string uiName) => SwitchUI(group, uiName, true);

    /// <summary>Shows one child of a group and hides the others, at once or by fading.</summary>
    public void SwitchUI(string group, string uiName, bool instant)
    {
        var isMember = false;
        foreach (var name in m_switchUIs.GetValueOrDefault(group) ?? [])
        {
            isMember |= name == uiName;
            if (FindChild(name) is { } panel)
                Switch(panel, name == uiName, instant);
        }
        if (!isMember)
            GlobalManager.LogError("can find ui, name:" + uiName);
    }

    private static void Switch(SceneObject panel, bool show, bool instant)
    {
        if (instant)
        {
            // An earlier fade would leave the panel transparent, or hide it later.
            if (panel.GetComponent<AlphaTween>() is { } fade)
            {
                fade.ClearFinished();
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
            AlphaTween.Begin(panel, 0.2f, 0).AddFinished(() => panel.SetActive(false));
        }
    }

    private static void SetAlpha(SceneObject panel, float alpha)
    {
        if (panel.GetComponentInChildren<IHasAlpha>() is { } fading)
            fading.Alpha = alpha;
    }
}
