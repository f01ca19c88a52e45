namespace Movra.Game;

/// <summary>Shows arrows that tell new players what to click. There is only one guide arrow at a time.</summary>
public static partial class ArrowManager
{
    /// <summary>The name of the arrow's object, which is a child of the UI root.</summary>
    public const string GUIDE_NAME = "arrow_guide";

    /// <summary>The name of the main screen's task bar.</summary>
    public const string TASK_BTN_NAME = "task";

    /// <summary>The result of <see cref="GetNameArrowShow"/> for an arrow at a fixed position.</summary>
    public const string OTHER_NAME = "other";

    /// <summary>The name of the button in each entry of the main screen's list of constructions and research.</summary>
    public const string QUEUE_BTN = "Btn";

    /// <summary>The arrow's object, even if it isn't visible yet; null if there is no arrow.</summary>
    public static SceneObject? arrowObj => UIMgr.desktopRoot.FindSubObject(GUIDE_NAME);

    private static ArrowGuidePre? ShownArrow =>
        arrowObj is { ActiveSelf: true } arrow ? arrow.GetComponent<ArrowGuidePre>() : null;

    /// <summary>Whether arrows are suppressed, because the guide shows arrows of its own.</summary>
    private static bool IsSuppressed => TaskController.isGuiding || UIMgr.instance.IsUIActive("GuideDlgUI");

    /// <summary>
    /// Points at a widget or at an object in the scene. The arrow appears in the next frame, when the target has been
    /// laid out. A null target removes the arrow.
    /// </summary>
    /// <param name="maskType">0 allows all touches, 1 only those within the target's rectangle, 2 only those within a
    /// circle around the target.</param>
    /// <param name="extJsonTree">Data that <see cref="GetArrowExtJsonTree"/> returns while the arrow is
    /// visible.</param>
    public static void ShowArrowAtObj(SceneObject? targetObj, ArrowDirection direction, string txt, int maskType,
        JsonTree? extJsonTree)
    {
        if (IsSuppressed)
            return;
        if (targetObj == null)
            RemoveArrow();
        // Does nothing if the arrow already points at the target; showing it again would make it flicker.
        else if (ShownArrow?.targetObj != targetObj && FindOrCreateArrow() is { } arrow)
            PointNextFrame(arrow, targetObj, direction, txt, maskType, extJsonTree);
    }

    /// <summary>
    /// Points down at a position in the parent's local coordinates. The direction and the mask type are ignored.
    /// </summary>
    public static void ShowArrowAtPos(
        SceneObject? parent, Vector3 pos, ArrowDirection direction, string txt, int maskType, JsonTree? extJsonTree)
    {
        if (IsSuppressed)
            return;
        if (parent == null)
            Log.Error("ShowArrowAtPos parent is null");
        else
            FindOrCreateArrow()?.ShowAtPos(parent, pos, txt, extJsonTree);
    }

    /// <summary>
    /// Returns the position of an object, which may be on a screen or in the scene, in the coordinates of the UI root.
    /// </summary>
    /// <param name="position">A position in the object's local coordinates; null for the centre of its widget.</param>
    public static Vector3 GetUIPosition(SceneObject anchor, Vector3? position)
    {
        var box = anchor.GetComponent<LayoutBox>();
        box?.UpdateLayout();
        var worldPosition = anchor.Transform.TransformPoint(
            position ?? new Vector3(box?.LocalRect.Center ?? Vector2.Zero, 0));
        return (anchor.Layer == Layers.UI
            ? UIMgr.UIWorldPosToDesktopPos(worldPosition)
            : UIMgr.WorldPosToDesktopPos(worldPosition)) with { Z = 0 };
    }

    public static void RemoveArrow()
    {
        var arrow = arrowObj;
        // Deactivates the arrow at once, because it is destroyed only later. Until then it would still receive touches
        // and remove the next arrow.
        arrow?.SetActive(false);
        EngineObject.Destroy(arrow);
        XQueueItemBase.OnArrowRemoved();
    }

    /// <summary>Returns the name of the arrow's target, or null if there is no arrow.</summary>
    public static string? GetNameArrowShow() =>
        ShownArrow is { } shown ? shown.targetObj != null ? shown.targetObj.Name : OTHER_NAME : null;

    public static JsonTree? GetArrowExtJsonTree() =>
        ShownArrow is { } shown && shown.targetObj != null ? shown.extJsonTree : null;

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

    private static ArrowGuidePre? FindOrCreateArrow()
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
