namespace Movra.Game;

/// <summary>The arrow that points new players at what to click. There is one at a time.</summary>
public static partial class ArrowManager
{
    /// <summary>The arrow's object, a child of the UI root.</summary>
    public const string GUIDE_NAME = "arrow_guide";

    /// <summary>The main screen's task bar.</summary>
    public const string TASK_BTN_NAME = "task";

    /// <summary>Stands for the target of an arrow that points at a position.</summary>
    public const string OTHER_NAME = "other";

    /// <summary>The button of a cell in the main screen's list of running work.</summary>
    public const string QUEUE_BTN = "Btn";

    /// <summary>The arrow, shown or about to be; null without one.</summary>
    public static SceneObject? arrowObj => UIMgr.desktopRoot.FindSubObject(GUIDE_NAME);

    private static ArrowGuidePre? Shown =>
        arrowObj is { ActiveSelf: true } arrow ? arrow.GetComponent<ArrowGuidePre>() : null;

    /// <summary>A guide that leads the player has arrows of its own.</summary>
    private static bool IsBarred => TaskController.isGuiding || UIMgr.instance.IsUIActive("GuideDlgUI");

    /// <summary>
    /// Points at a widget or at something in the scene from the next frame on, when it has its place; null takes the
    /// arrow away.
    /// </summary>
    /// <param name="maskType">1 lets only the target's rectangle be touched, 2 a circle around it.</param>
    /// <param name="extJsonTree">What the caller wants to know of the arrow later.</param>
    public static void ShowArrowAtObj(SceneObject? targetObj, ArrowDirection direction, string txt, int maskType,
        JsonTree? extJsonTree)
    {
        if (IsBarred)
            return;
        if (targetObj == null)
            RemoveArrow();
        // Hiding it for a frame would let it flicker.
        else if (Shown?.targetObj != targetObj && FindOrMake() is { } arrow)
            PointNextFrame(arrow, targetObj, direction, txt, maskType, extJsonTree);
    }

    /// <summary>
    /// Points down at a position in the space of a parent; such an arrow has no other direction and no mask.
    /// </summary>
    public static void ShowArrowAtPos(
        SceneObject? parent, Vector3 pos, ArrowDirection direction, string txt, int maskType, JsonTree? extJsonTree)
    {
        if (IsBarred)
            return;
        if (parent == null)
            Log.Error("ShowArrowAtPos parent is null");
        else
            FindOrMake()?.ShowAtPos(parent, pos, txt, extJsonTree);
    }

    /// <summary>Where something on a screen or in the scene is on the desktop.</summary>
    /// <param name="position">In its own space; null for the middle of its widget.</param>
    public static Vector3 SpotOf(SceneObject anchor, Vector3? position)
    {
        var box = anchor.GetComponent<LayoutBox>();
        box?.UpdateLayout();
        var spot = anchor.Transform.TransformPoint(
            position ?? new Vector3(box?.LocalRect.Center ?? Vector2.Zero, 0));
        return (anchor.Layer == Layers.UI
            ? UIMgr.UIWorldPosToDesktopPos(spot)
            : UIMgr.WorldPosToDesktopPos(spot)) with { Z = 0 };
    }

    public static void RemoveArrow()
    {
        var arrow = arrowObj;
        // Until it is gone it would go on listening, and take the next arrow with it.
        arrow?.SetActive(false);
        EngineObject.Destroy(arrow);
        XQueueItemBase.OnArrowRemoved();
    }

    /// <summary>The name of what the arrow points at; null without an arrow.</summary>
    public static string? GetNameArrowShow() =>
        Shown is { } shown ? shown.targetObj != null ? shown.targetObj.Name : OTHER_NAME : null;

    public static JsonTree? GetArrowExtJsonTree() =>
        Shown is { } shown && shown.targetObj != null ? shown.extJsonTree : null;

    private static void PointNextFrame(
        ArrowGuidePre arrow, SceneObject target, ArrowDirection direction, string txt, int maskType, JsonTree? ext)
    {
        arrow.Object.SetActive(false);
        UIMgr.instance.NextFrame(_ =>
        {
            if (arrow == null)
                return;
            arrow.Object.SetActive(true);
            if (target != null && target != arrow.targetObj)
                arrow.SetTargetObj(target, direction, txt, maskType, ext);
        });
    }

    private static ArrowGuidePre? FindOrMake()
    {
        if (arrowObj is { } known)
            return known.GetComponent<ArrowGuidePre>();
        if (GlobalManager.CreateTemplate(UIMgr.desktopRoot, "UI/arrow_guidePre") is not { } arrow)
            return null;
        arrow.Name = GUIDE_NAME;
        arrow.SetLayerRecursively(UIMgr.desktopRoot.Layer);
        return arrow.GetComponent<ArrowGuidePre>();
    }
}
