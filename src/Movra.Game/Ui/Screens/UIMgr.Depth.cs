namespace Movra.Game;

public partial class UIMgr
{
    private const int FRONT_DEPTH = 10000;
    private const int CloudDepth = 100000;

    /// <summary>Returns the lowest depth of the active widgets on and below an object.</summary>
    public static int GetMinDepth(SceneObject obj) =>
        obj.GetComponentsInChildren<Widget>(includeInactive: false)
            .Aggregate(int.MaxValue, static (depth, widget) => Math.Min(depth, widget.Depth));

    public static int GetMaxDepth(SceneObject obj) =>
        obj.GetComponentsInChildren<Widget>(includeInactive: false).Aggregate(0,
            static (depth, widget) => Math.Max(depth, widget.Depth));

    /// <summary>Raises a screen above all others except overlays, or just above <paramref name="target_ui"/>.</summary>
    public void BringFront(XUIBehaviour cur_ui, XUIBehaviour? target_ui = null)
    {
        if (GetPanel(cur_ui) is not { } panel)
            return;
        panel.Depth = target_ui != null && GetPanel(target_ui) is { } targetPanel
            ? GetPanelMaxDepth(targetPanel.Object, panel) + 1
            : GetPanelMaxDepth(desktopRoot, panel) + 20;
        AdjustDepthRecursive(panel.Object, false, 0);
        if (target_ui != null)
            return;
        // Makes the screen the last sibling, so that it is in front of other screens with the same depth.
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
    public void ToggleFront(SceneObject obj) =>
        WidgetTree.AddDepth(obj, GetDepth(obj) <= FRONT_DEPTH ? FRONT_DEPTH : -FRONT_DEPTH);

    /// <summary>
    /// Returns the highest panel depth on and below an object, for bringing the panel <paramref name="exclude"/> to the
    /// front. Doesn't count this panel, its screen and panels that always stay in front.
    /// </summary>
    public static int GetPanelMaxDepth(SceneObject obj, Panel exclude)
    {
        if (exclude.Object.Name == "CloudLoadingUI")
            return CloudDepth;
        var depth = 0;
        foreach (var panel in PanelList.Current.Panels)
            if (panel.Depth > depth && IsOnOrBelow(panel.Object, obj) && IsCounted(panel))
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
    /// Gives the panels below an object consecutive depths, starting above the object's own panel. Does the same for
    /// the widgets of each panel if <paramref name="adjustWidget"/> is true.
    /// </summary>
    /// <param name="refWidgetDepth">The depth above which widgets are numbered; 0 for the depth of the object's own
    /// widget.</param>
    public static void AdjustDepthRecursive(SceneObject obj, bool adjustWidget, int refWidgetDepth)
    {
        if (obj.ChildCount == 0)
            return;
        var panelDepth = obj.GetComponentInParent<Panel>()?.Depth ?? 0;
        var widgetDepth = refWidgetDepth != 0 ? refWidgetDepth : obj.GetComponent<Widget>()?.Depth ?? 0;
        __AdjustDepthRecursive(obj, ref panelDepth, ref widgetDepth, adjustWidget);
    }

    /// <summary>Returns the depth of an object's panel, or of its widget if it has no panel.</summary>
    public static int GetDepth(SceneObject obj) =>
        obj.GetComponent<Panel>() is { } panel ? panel.Depth
        : obj.GetComponent<Widget>() is { } widget ? widget.Depth
        : throw new ArgumentException("not widget or panel!", nameof(obj));

    public static void SetDepth(SceneObject obj, int depth)
    {
        if (obj.GetComponent<Panel>() is { } panel)
            panel.Depth = depth;
        else if (obj.GetComponent<Widget>() is { } widget)
            widget.Depth = depth;
        else
            throw new ArgumentException("not widget or panel!", nameof(obj));
    }

    /// <summary>Returns the screen that an object belongs to.</summary>
    public static XUI? GetWidgetParentXUI(SceneObject? obj)
    {
        if (obj != null)
            return obj.GetComponentInParent<XUI>();
        GlobalManager.LogException(new ArgumentNullException(nameof(obj), "GetWidgetParentXUI wg is null"));
        return null;
    }

    /// <summary>Returns the path of an object in the scene, such as "a/b/c".</summary>
    public static string GetSceneObjectPath(Transform transform) => transform.Object.Path.TrimStart('/');

    public static void __AdjustDepthRecursive(SceneObject obj, ref int panel_depth, ref int widget_depth,
        bool adjustWidget)
    {
        foreach (var child in obj.Children)
        {
            if (child.GetComponent<Panel>() is { } panel)
            {
                panel.Depth = ++panel_depth;
                var childWidgetDepth = 0;
                __AdjustDepthRecursive(child, ref panel_depth, ref childWidgetDepth, adjustWidget);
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

    private static bool IsOnOrBelow(SceneObject obj, SceneObject above) => obj == above || obj.IsDescendantOf(above);
}
