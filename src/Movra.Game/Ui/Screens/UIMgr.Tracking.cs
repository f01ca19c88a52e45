namespace Movra.Game;

public partial class UIMgr
{
    // The screens that are open: windows with a close button, other screens and loading screens.
    private readonly List<SceneObject> m_openWindows = [];
    private readonly List<SceneObject> m_otherOpenScreens = [];
    private readonly List<SceneObject> m_openLoadingScreens = [];

    /// <summary>The number of open windows.</summary>
    public int openingUICount => m_openWindows.Count;

    /// <summary>The number of open screens that are neither windows nor loading screens.</summary>
    public int openingUIOtherCount => m_otherOpenScreens.Count;

    /// <summary>The number of open loading screens.</summary>
    public int openingUILoadingCount => m_openLoadingScreens.Count;

    /// <summary>
    /// Whether any screen is open. Main screens and overlays don't count, but loading screens do.
    /// </summary>
    public bool alreadyShowPanel() => openingUICount + openingUIOtherCount + openingUILoadingCount > 0;

    /// <summary>Whether any screen other than the given ones is open.</summary>
    /// <param name="type">0 for all kinds, 1 for windows, 2 for other screens, 3 for loading screens.</param>
    public bool CheckUIOpenExceptList(IEnumerable<string> names, int type)
    {
        var excluded = names.ToHashSet();
        return GetOpenScreens(type).Any(screen => !screen.IsBeingDestroyed && !excluded.Contains(screen.Name));
    }

    public bool CheckUIOpenExceptName(string name, int type) => CheckUIOpenExceptList([name], type);

    private IEnumerable<SceneObject> GetOpenScreens(int type) => type switch
    {
        0 => [.. m_openWindows, .. m_otherOpenScreens, .. m_openLoadingScreens],
        1 => m_openWindows,
        2 => m_otherOpenScreens,
        3 => m_openLoadingScreens,
        _ => [],
    };

    private void TrackOpenScreen(SceneObject screen)
    {
        if (!IsWindow(screen))
        {
            TrackOpenNonWindow(screen);
        }
        else if (!m_openWindows.Contains(screen))
        {
            m_openWindows.Add(screen);
            if (m_openWindows.Count == 1)
                Log.Info(screen.Name + " is Windows!!");
        }
    }

    private void TrackOpenNonWindow(SceneObject screen)
    {
        if (s_loadingScreens.Contains(screen.Name))
            AddOnce(m_openLoadingScreens);
        else if (!s_mainScreensAndOverlays.Contains(screen.Name))
            AddOnce(m_otherOpenScreens);

        void AddOnce(List<SceneObject> list)
        {
            if (!list.Contains(screen))
                list.Add(screen);
        }
    }

    /// <summary>
    /// Removes a screen from the lists of open screens. Looks in all lists, because the screen's close button, which
    /// determines the list, may have changed.
    /// </summary>
    private void UntrackScreen(SceneObject screen)
    {
        if (m_openWindows.Remove(screen))
            ArrowManager.RemoveArrow();
        UntrackNonWindow(screen);
    }

    private void UntrackNonWindow(SceneObject screen)
    {
        m_otherOpenScreens.Remove(screen);
        m_openLoadingScreens.Remove(screen);
    }

    private static bool IsWindow(SceneObject screen) =>
        screen.FindWidget<Button>("Close") is { Image: "btn_fanhui" or "btn_guanbianniu" };
}
