namespace Movra.Game;

// Shows the plain arrow: a sprite that bounces beside its target within a screen.
public static partial class ArrowManager
{
    /// <summary>The key of an arrow that points at a position instead of a registered target.</summary>
    private const int NoTargetKey = 1000;

    private const int WidgetMargin = 30;

    private static readonly Dictionary<int, string> m_targets = [];
    private static int m_targetKey;

    public static SceneObject? arrowGo { get; private set; }

    /// <param name="key">The target's priority. On each screen, the arrow points at the target with the highest
    /// key.</param>
    /// <param name="val">The target as "screen.object.direction".</param>
    public static void AddTarget(int key, string val) => m_targets[key] = val;

    public static void RemoveTarget(int key) => m_targets.Remove(key);

    /// <summary>
    /// Returns the name of the topmost screen other than the task reward, or an empty string if none is open.
    /// </summary>
    public static string GetMaxDepthUINameByArrow() =>
        UIMgr.desktopRoot.GetComponentsInChildren<XUI>(includeInactive: false)
            .Where(static ui => ui.depth > 0 && ui.uiName != UITaskReward.Screen)
            .MaxBy(static ui => ui.depth)?.uiName ?? "";

    /// <summary>Points at the target with the highest key on the topmost screen.</summary>
    public static void CheckShowArrow()
    {
        var topScreen = GetMaxDepthUINameByArrow();
        var key = m_targets.Where(target => target.Value.Split('.')[0] == topScreen).Select(static target => target.Key)
            .DefaultIfEmpty().Max();
        if (key <= 0 || m_targets[key].Split('.') is not [var screen, var name, var dir])
            return;
        RemoveArrowGo();
        if (UIMgr.instance.FindUI(screen)?.FindSubObjectRecursive(name) is not { } target)
        {
            Log.Warning("arrow target is null:" + name);
            return;
        }
        var position = GetSubPos(target, dir, out var resolvedDir);
        Bounce(target.Parent!, position, position + OffsetAgainst(resolvedDir, -30, 36), resolvedDir, key);
    }

    public static void ShowArrowToGo(SceneObject parent, Vector3 pos) =>
        Bounce(parent, pos + new Vector3(0, 170, 0), pos + new Vector3(0, 140, 0), "bottom", NoTargetKey);

    public static void ShowArrowToWorldGo(SceneObject parent, Vector3 pos) =>
        ShowArrowToGo(parent, pos - new Vector3(15, 50, 0));

    public static void ShowArrowToGoByDir(SceneObject parent, Vector3 pos, string dir) =>
        Bounce(parent, pos, pos + OffsetAgainst(dir, 50, 56), dir, NoTargetKey);

    public static void ShowArrowToGoByDir(SceneObject parent, Widget widget, string dir)
    {
        var margin = dir is "left" or "bottom" ? WidgetMargin : -WidgetMargin;
        ShowArrowToGoByDir(parent,
            widget.Transform.LocalPosition + OffsetAgainst(dir, widget.Width / 2 + margin, widget.Height / 2 + margin),
            dir);
    }

    public static void RemoveArrowGo()
    {
        EngineObject.Destroy(arrowGo);
        (arrowGo, m_targetKey) = (null, 0);
    }

    public static void ClickRemoveArrow(int key) => RemoveArrowGo();

    /// <summary>Removes the plain arrow if it points at the target with this key.</summary>
    public static void RemoveArrowGoByDepth(int key)
    {
        if (m_targetKey == key)
            RemoveArrowGo();
    }

    /// <summary>Returns an offset opposite to the direction in which the arrow points.</summary>
    private static Vector3 OffsetAgainst(string dir, int x, int y) => dir switch
    {
        "left" => new Vector3(x, 0, 0),
        "right" => new Vector3(-x, 0, 0),
        "top" => new Vector3(0, -y, 0),
        "bottom" => new Vector3(0, y, 0),
        _ => Vector3.Zero,
    };

    private static void Bounce(SceneObject parent, Vector3 from, Vector3 to, string dir, int key)
    {
        RemoveArrowGo();
        if (GlobalManager.CreateTemplate(parent, "UI/arrow") is not { } arrow)
        {
            Log.Warning("arrow prefab is null!");
            return;
        }
        (arrowGo, m_targetKey) = (arrow, key);
        arrow.SetLayerRecursively(parent.Layer);
        ArrowGuide.Bounce(arrow, from, to, dir switch
        {
            "left" => ArrowDirection.LEFT,
            "right" => ArrowDirection.RIGHT,
            "top" => ArrowDirection.TOP,
            _ => ArrowDirection.BUTTOM,
        });
    }
}
