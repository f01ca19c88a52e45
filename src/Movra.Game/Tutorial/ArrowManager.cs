namespace Movra.Game;

/// <summary>The arrow that points new players at what to click. There is one at a time; the next touch takes it away.</summary>
public static class ArrowManager
{
    /// <summary>The arrow's object, a child of the UI root.</summary>
    public const string GUIDE_NAME = "arrow_guide";

    /// <summary>The main screen's task bar.</summary>
    public const string TASK_BTN_NAME = "task";

    /// <summary>The button of a cell in the main screen's list of running work.</summary>
    public const string QUEUE_BTN = "Btn";

    private static ArrowGuidePre? Shown => UIMgr.desktopRoot.FindSubObject(GUIDE_NAME) is { IsDying: false } arrow ? arrow.GetComponent<ArrowGuidePre>() : null;

    /// <summary>Points at a widget or at something in the scene; null takes the arrow away.</summary>
    /// <param name="extJsonTree">What the caller wants to know of the arrow later.</param>
    public static void ShowArrowAtObj(SceneObject? targetObj, ArrowDirection direction, string txt, int maskType, JsonTree? extJsonTree)
    {
        if (TaskController.isGuiding)
            return;
        if (targetObj == null)
        {
            RemoveArrow();
            return;
        }
        if (Shown is { } shown && shown.targetObj == targetObj)
            return;
        RemoveArrow();
        if (GlobalManager.CreateTemplate(UIMgr.desktopRoot, "UI/arrow_guidePre") is not { } arrow)
            return;
        arrow.Name = GUIDE_NAME;
        arrow.SetLayerRecursively(UIMgr.desktopRoot.Layer);
        arrow.GetComponent<ArrowGuidePre>()!.SetTargetObj(targetObj, direction, extJsonTree);
    }

    /// <summary>Points at a building of the city.</summary>
    /// <param name="isForce">Nothing else can be touched meanwhile.</param>
    public static void ShowArrowByBuildIds(string build_idu, bool isForce)
    {
        if (GlobalManager.main_actor?.GetZubCityController()?.cityRoot?.FindDeep("building/" + build_idu) is { } slot)
            ShowArrowAtObj(slot.Find("pos_focus_building") ?? slot, ArrowDirection.BUTTOM, "", 0, null);
    }

    /// <summary>Takes away the arrow if it lies at this depth.</summary>
    public static void RemoveArrowGoByDepth(int depth)
    {
        if (UIMgr.desktopRoot.FindSubObject(GUIDE_NAME)?.GetComponentInChildren<Panel>()?.Depth == depth)
            RemoveArrow();
    }

    public static void RemoveArrow()
    {
        EngineObject.Destroy(UIMgr.desktopRoot.FindSubObject(GUIDE_NAME));
        XQueueItemBase.OnArrowRemoved();
    }

    /// <summary>The name of what the arrow points at; null without an arrow.</summary>
    public static string? GetNameArrowShow() => Shown is { } shown ? shown.targetObj != null ? shown.targetObj.Name : "other" : null;

    public static JsonTree? GetArrowExtJsonTree() => Shown is { } shown ? shown.extJsonTree : null;
}
