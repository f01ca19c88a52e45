namespace Movra.Game;

public partial class UIMgr
{
    // The screens that are open: windows with a close button, other screens and loading screens.
    private readonly List<SceneObject> openingUI = [];
    private readonly List<SceneObject> openingUIOther = [];
    private readonly List<SceneObject> openingUILoading = [];

    public int openingUICount => openingUI.Count;

    public int openingUIOtherCount => openingUIOther.Count;

    public int openingUILoadingCount => openingUILoading.Count;

    public bool alreadyShowPanel() => openingUICount + openingUIOtherCount + openingUILoadingCount > 0;

    /// <summary>Whether any screen other than the given ones is open.</summary>
    /// <param name="type">0 for all kinds, 1 for windows, 2 for other screens, 3 for loading screens.</param>
    public bool CheckUIOpenExceptList(IEnumerable<string> names, int type)
    {
        var excepted = names.ToHashSet();
        return GetOpenScreens(type).Any(go => !go.IsDying && !excepted.Contains(go.Name));
    }

    public bool CheckUIOpenExceptName(string name, int type) => CheckUIOpenExceptList([name], type);

    private IEnumerable<SceneObject> GetOpenScreens(int type) => type switch
    {
        0 => [.. openingUI, .. openingUIOther, .. openingUILoading],
        1 => openingUI,
        2 => openingUIOther,
        3 => openingUILoading,
        _ => [],
    };

    private void CheckOpenUI(SceneObject go)
    {
        if (!IsWindow(go))
        {
            CheckOpenUIOther(go);
        }
        else if (!openingUI.Contains(go))
        {
            openingUI.Add(go);
            if (openingUI.Count == 1)
                Log.Info(go.Name + " is Windows!!");
        }
    }

    private void CheckOpenUIOther(SceneObject go)
    {
        if (s_loading.Contains(go.Name))
            AddOnce(openingUILoading);
        else if (!s_untracked.Contains(go.Name))
            AddOnce(openingUIOther);

        void AddOnce(List<SceneObject> list)
        {
            if (!list.Contains(go))
                list.Add(go);
        }
    }

    /// <summary>
    /// Removes a screen from all lists of open screens. It may no longer belong to the list it was added to, because
    /// its close button may have changed.
    /// </summary>
    private void CheckCloseUI(SceneObject go)
    {
        if (openingUI.Remove(go))
            ArrowManager.RemoveArrow();
        CheckCloseUIOther(go);
    }

    private void CheckCloseUIOther(SceneObject go)
    {
        openingUIOther.Remove(go);
        openingUILoading.Remove(go);
    }

    private static bool IsWindow(SceneObject go) =>
        go.FindWidget<Button>("Close") is { Image: "btn_fanhui" or "btn_guanbianniu" };
}
