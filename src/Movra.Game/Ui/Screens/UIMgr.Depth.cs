namespace Movra.Game;

public partial class UIMgr
{
    private const int FRONT_DEPTH = 10000;
    private const int CloudDepth = 100000;

    /// <summary>Returns the lowest depth of the active widgets on and below an object.</summary>
    public static int GetMinDepth(SceneObject go) =>
        go.GetComponentsInChildren<Widget>(includeInactive: false)
            .Aggregate(int.MaxValue, static (depth, widget) => Math.Min(depth, widget.Depth));

    public static int GetMaxDepth(SceneObject go) =>
        go.GetComponentsInChildren<Widget>(includeInactive: false).Aggregate(0,
            static (depth, widget) => Math.Max(depth, widget.Depth));

    /// <summary>Raises a screen above all others except overlays, or just above <paramref name="target_ui"/>.</summary>
    public void BringFront(XUIBehaviour cur_ui, XUIBehaviour? target_ui = null)
    {
        if (GetPanel(cur_ui) is not { } panel)
            return;
        panel.Depth = target_ui != null && GetPanel(target_ui) is { } target
            ? GetPanelMaxDepth(target.Object, panel) + 1
            : GetPanelMaxDepth(desktopRoot, panel) + 20;
        AdjustDepthRecursive(panel.Object, false, 0);
        if (target_ui != null)
            return;
        // Makes the screen the last sibling, so that it is in front of an overlay with the same depth.
        panel.Object.SiblingIndex = int.MaxValue;
        if (!IsOverlay(panel.Object.Name))
            KeepOverlaysInFront();
    }

    /// <summary>Returns a screen to its initial depth.</summary>
    public void BringBack(XUIBehaviour xui)
    {
        if (GetPanel(xui) is not { } panel)
            return;
        panel.Depth = xui.initDepth;
        AdjustDepthRecursive(panel.Object, false, 0);
    }

    /// <summary>Moves an object in front of all screens, or back again if it is already there.</summary>
    public void ToggleFront(SceneObject go) =>
        WidgetTree.AddDepth(go, GetDepth(go) <= FRONT_DEPTH ? FRONT_DEPTH : -FRONT_DEPTH);

    /// <summary>
    /// Returns the highest depth of the panels on and below an object that a panel has to exceed to be in front.
    /// Doesn't count <paramref name="exclude"/>, its screen and panels that always stay in front.
    /// </summary>
    public static int GetPanelMaxDepth(SceneObject go, Panel exclude)
    {
        if (exclude.Object.Name == "CloudLoadingUI")
            return CloudDepth;
        var depth = 0;
        foreach (var panel in PanelList.Current.Panels)
            if (panel.Depth > depth && IsOnOrBelow(panel.Object, go) && IsCounted(panel))
                depth = panel.Depth;
        return depth;

        bool IsCounted(Panel panel)
        {
            if (panel == exclude || panel.Object.Name is "hudRoot" or "forwardUI" or ArrowManager.GUIDE_NAME)
                return false;
            var screen = GetWidgetParentXUI(panel.Object);
            return screen == null
                || (screen.Object != exclude.Object && screen.uiType is not (XUI.UI_TYPE.TOP or XUI.UI_TYPE.LoadingUI));
        }
    }

    /// <summary>Returns the highest depth of all visible panels except the given one.</summary>
    public static int GetMaxPanelDepth(Panel? exclude) =>
        PanelList.Current.Panels.Where(panel => panel != exclude && IsOnOrBelow(panel.Object, desktopRoot))
            .Aggregate(0, static (depth, panel) => Math.Max(depth, panel.Depth));

    /// <summary>
    /// Numbers the depths of the panels below an object, starting above the object's own panel. Also numbers the
    /// widgets of each panel if <paramref name="adjustWidget"/> is true.
    /// </summary>
    /// <param name="refWidgetDepth">The depth above which widgets are numbered; 0 for the depth of the object's own
    /// widget.</param>
    public static void AdjustDepthRecursive(SceneObject go, bool adjustWidget, int refWidgetDepth)
    {
        if (go.ChildCount == 0)
            return;
        var panel = go.GetComponentInParent<Panel>()?.Depth ?? 0;
        var widget = refWidgetDepth != 0 ? refWidgetDepth : go.GetComponent<Widget>()?.Depth ?? 0;
        __AdjustDepthRecursive(go, ref panel, ref widget, adjustWidget);
    }

    /// <summary>Returns the depth of an object's panel, or of its widget if it has no panel.</summary>
    public static int GetDepth(SceneObject go) =>
        go.GetComponent<Panel>() is { } panel ? panel.Depth
        : go.GetComponent<Widget>() is { } widget ? widget.Depth
        : throw new ArgumentException("not widget or panel!", nameof(go));

    public static void SetDepth(SceneObject go, int depth)
    {
        if (go.GetComponent<Panel>() is { } panel)
            panel.Depth = depth;
        else if (go.GetComponent<Widget>() is { } widget)
            widget.Depth = depth;
        else
            throw new ArgumentException("not widget or panel!", nameof(go));
    }

    /// <summary>Returns the screen that an object belongs to.</summary>
    public static XUI? GetWidgetParentXUI(SceneObject? wg)
    {
        if (wg != null)
            return wg.GetComponentInParent<XUI>();
        GlobalManager.LogException(new ArgumentNullException(nameof(wg), "GetWidgetParentXUI wg is null"));
        return null;
    }

    /// <summary>Returns the path of an object: the names of its ancestors, from the top down, and its own.</summary>
    public static string GetSceneObjectPath(Transform transform) => transform.Object.Path.TrimStart('/');

    public static void __AdjustDepthRecursive(SceneObject go, ref int panel_depth, ref int widget_depth,
        bool adjustWidget)
    {
        foreach (var child in go.Children)
        {
            if (child.GetComponent<Panel>() is { } panel)
            {
                panel.Depth = ++panel_depth;
                var ownWidgets = 0;
                __AdjustDepthRecursive(child, ref panel_depth, ref ownWidgets, adjustWidget);
                continue;
            }
            if (adjustWidget && child.GetComponent<Widget>() is { } widget)
                widget.Depth = ++widget_depth;
            __AdjustDepthRecursive(child, ref panel_depth, ref widget_depth, adjustWidget);
        }
    }

    /// <summary>Raises the visible overlays again, so that a screen that has just opened doesn't cover them.</summary>
    private void KeepOverlaysInFront()
    {
        foreach (var name in s_overlays)
            if (GetUI(name)?.GetComponent<XUI>() is { m_autoBringFront: true } overlay && overlay.IsInitOver())
                BringFront(overlay);
    }

    /// <summary>
    /// Returns the panel of a screen, but never the desktop's panel, because that would move all screens.
    /// </summary>
    private static Panel? GetPanel(XUIBehaviour ui) =>
        ui.Object.GetComponentInParent<Panel>() is { } panel && panel.Object != desktopRoot ? panel : null;

    private static bool IsOnOrBelow(SceneObject go, SceneObject above) => go == above || go.IsDescendantOf(above);
}
