namespace Movra.Game;

// Shows the arrows of hints. They don't block the player, and disappear at the next click.
public static partial class ArrowManager
{
    private const string SlotPrefix = "CityGrid_";

    /// <summary>The distance between a target and an arrow that points left at it.</summary>
    private const int LeftDistance = 60;

    private static SceneObject? s_weakTarget;

    /// <summary>
    /// The row of the last hint with an arrow, from the table "guide_weak3D". A click finishes this hint.
    /// </summary>
    public static JsonTree? weakCfg { get; private set; }

    /// <param name="cfg">The hint's row.</param>
    /// <param name="dir">The direction in which the arrow points, as a number of <see cref="ArrowDirection"/>. Any
    /// other text makes the arrow point down.</param>
    public static void ShowArrowByWeakGuide(SceneObject? targetObj, JsonTree cfg, string dir)
    {
        RemoveWeakArrowGo(null);
        if (targetObj == null)
        {
            Log.Warning("arrow prefab is null");
            return;
        }
        var position = GetSubPos(targetObj, dir, out var resolvedDir);
        var direction =
            (ArrowDirection)(int.TryParse(resolvedDir, CultureInfo.InvariantCulture, out var number) ? number : 0);
        var targetName = GuideObj.TextAt(cfg, "actionParam");
        if (targetObj.GetComponent<Widget>() != null)
            ShowArrowAtObj(targetObj, direction, "", 0, null);
        else if (!targetName.Contains(SlotPrefix, StringComparison.Ordinal))
            ShowArrowAtPos(targetObj.Parent, position, direction, "", 0, null);
        else if (targetName.Split('_', 2)[1] is var slotId)
            ZhuChengCityController.MoveToBuildIdu(slotId, () => ShowArrowByBuildIds(slotId, false), true);

        if (cfg.GetString("depend_id") != "")
            return;
        (weakCfg, s_weakTarget) = (cfg, targetObj);
        PointerEvents.Current.Clicked += FinishWeakGuide;
    }

    /// <summary>
    /// Marks the current hint and the hints that depend on it as done. A hint with "stays" is done only if the player
    /// has clicked its target.
    /// </summary>
    public static void FinishWeakGuide(SceneObject? clickedObj)
    {
        RemoveWeakArrowGo(clickedObj);
        var isFollowed = clickedObj != null && s_weakTarget is { IsDestroyed: false } target
            && (clickedObj == target || clickedObj.IsDescendantOf(target));
        if (isFollowed || weakCfg is null || !WeakGuideManager.StaysUntilFollowed(weakCfg))
            WeakGuideManager.FinishWeakGuide(weakCfg);
    }

    /// <summary>Prevents the next click from finishing the current hint. The arrow stays.</summary>
    public static void RemoveWeakArrowGo(SceneObject? clickedObj) => PointerEvents.Current.Clicked -= FinishWeakGuide;

    /// <summary>
    /// Returns where to put the tip of an arrow that points at a widget, in the local coordinates of the widget's
    /// parent.
    /// </summary>
    /// <param name="dir">The direction in which the arrow points: "left", "right", "top", "bottom", or "auto" to point
    /// away from the middle of the window.</param>
    /// <param name="autoDir">Receives the direction, with "auto" replaced by the chosen one.</param>
    public static Vector3 GetSubPos(SceneObject target, string dir, out string autoDir)
    {
        if (target.GetComponent<Widget>() is not { } widget)
        {
            Log.Info("arrow sub widget is null:" + target.Name);
            autoDir = "right";
            return Vector3.Zero;
        }
        widget.UpdateLayout();
        var box = widget.LocalRect;
        var position = target.Transform.LocalPosition with { Z = 0 };
        autoDir = dir == "auto" ? ChooseDirection(target) : dir;
        return autoDir switch
        {
            "left" => position + new Vector3(box.Right + LeftDistance, box.Center.Y, 0),
            "right" => position + new Vector3(box.X, box.Center.Y, 0),
            "bottom" => position + new Vector3(box.Center.X, box.Top, 0),
            "top" => position + new Vector3(box.Center.X, box.Y, 0),
            _ => Vector3.Zero,
        };
    }

    private static string ChooseDirection(SceneObject target)
    {
        var (localPosition, size) = (target.Transform.LocalPosition, UIMgr.desktopFullSize);
        var positionInScreen = Vector3.Zero;
        for (var ancestor = target; ancestor != null && ancestor != UIMgr.desktopRoot;
            ancestor = ancestor.Name is "ui" or "UI" or "CombatUI" ? null : ancestor.Parent)
            positionInScreen += ancestor.Transform.LocalPosition;
        if (Math.Abs(localPosition.X) / size.X < Math.Abs(localPosition.Y) / size.Y)
            return positionInScreen.X > 0 ? "right" : "left";
        return positionInScreen.Y > 0 ? "top" : "bottom";
    }
}
