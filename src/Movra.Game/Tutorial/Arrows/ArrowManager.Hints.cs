namespace Movra.Game;

/// <summary>Arrows of hints, which don't hold the player up: his next click ends them.</summary>
public static partial class ArrowManager
{
    private const string SlotPrefix = "CityGrid_";

    /// <summary>How far an arrow that points left stands from its target.</summary>
    private const int LeftDistance = 60;

    private static SceneObject? s_weakTarget;

    /// <summary>The row of "guide_weak3D" that the next click completes.</summary>
    public static JsonTree? weakCfg { get; private set; }

    /// <param name="cfg">The hint's row.</param>
    /// <param name="dir">A number of <see cref="ArrowDirection"/>, or a side as for <see cref="GetSubPos"/>.</param>
    public static void ShowArrowByWeakGuide(SceneObject? go, JsonTree cfg, string dir)
    {
        RemoveWeakArrowGo(null);
        if (go == null)
        {
            Log.Warning("arrow prefab is null");
            return;
        }
        var spot = GetSubPos(go, dir, out var side);
        var direction = (ArrowDirection)(int.TryParse(side, CultureInfo.InvariantCulture, out var number) ? number : 0);
        var target = GuideObj.TextAt(cfg, "actionParam");
        if (go.GetComponent<Widget>() != null)
            ShowArrowAtObj(go, direction, "", 0, null);
        else if (!target.Contains(SlotPrefix, StringComparison.Ordinal))
            ShowArrowAtPos(go.Parent, spot, direction, "", 0, null);
        else if (target.Split('_', 2)[1] is var slot)
            ZhuChengCityController.MoveToBuildIdu(slot, () => ShowArrowByBuildIds(slot, false), true);

        if (cfg.GetString("depend_id") != "")
            return;
        (weakCfg, s_weakTarget) = (cfg, go);
        PointerEvents.Current.Clicked += FinishWeakGuide;
    }

    /// <summary>Notes the hint as done, with those that depend on it. One that stays has to be followed.</summary>
    public static void FinishWeakGuide(SceneObject? go)
    {
        RemoveWeakArrowGo(go);
        var isFollowed = go != null && s_weakTarget is { IsDestroyed: false } target
            && (go == target || go.IsDescendantOf(target));
        if (isFollowed || weakCfg is null || !WeakGuideManager.Stays(weakCfg))
            WeakGuideManager.FinishWeakGuide(weakCfg);
    }

    /// <summary>No click completes the last hint any more.</summary>
    public static void RemoveWeakArrowGo(SceneObject? go) => PointerEvents.Current.Clicked -= FinishWeakGuide;

    /// <summary>Where an arrow beside a widget has its tip, in the space of the widget's parent.</summary>
    /// <param name="dir">Where it points: "left", "right", "top", "bottom", or "auto" for away from the window's
    /// middle.</param>
    /// <param name="autoDir">The same with "auto" decided.</param>
    public static Vector3 GetSubPos(SceneObject go, string dir, out string autoDir)
    {
        if (go.GetComponent<Widget>() is not { } widget)
        {
            Log.Info("arrow sub widget is null:" + go.Name);
            autoDir = "right";
            return Vector3.Zero;
        }
        widget.UpdateLayout();
        var box = widget.LocalRect;
        var place = go.Transform.LocalPosition with { Z = 0 };
        autoDir = dir == "auto" ? FindSide(go) : dir;
        return autoDir switch
        {
            "left" => place + new Vector3(box.Right + LeftDistance, box.Center.Y, 0),
            "right" => place + new Vector3(box.X, box.Center.Y, 0),
            "bottom" => place + new Vector3(box.Center.X, box.Top, 0),
            "top" => place + new Vector3(box.Center.X, box.Y, 0),
            _ => Vector3.Zero,
        };
    }

    private static string FindSide(SceneObject go)
    {
        var (own, size) = (go.Transform.LocalPosition, UIMgr.desktopFullSize);
        var inFrame = Vector3.Zero;
        for (var o = go; o != null && o != UIMgr.desktopRoot; o = o.Name is "ui" or "UI" or "CombatUI"
            ? null
            : o.Parent)
            inFrame += o.Transform.LocalPosition;
        if (Math.Abs(own.X) / size.X < Math.Abs(own.Y) / size.Y)
            return inFrame.X > 0 ? "right" : "left";
        return inFrame.Y > 0 ? "top" : "bottom";
    }
}
