namespace Movra.Game;

// Short animations and checks that many screens share.
public partial class UIMgr
{
    /// <summary>Shows an effect just in front of a widget. Returns null if there is no such template.</summary>
    /// <param name="time">The seconds after which the effect is destroyed; 0 for never.</param>
    public SceneObject? PlayFX(Widget widget, string fx_name, float time = 0, SceneObject? parent = null)
    {
        if (GlobalManager.CreateTemplate(parent != null ? parent : GlobalManager.sceneRoot, fx_name) is not { } effect)
            return null;
        effect.SetLayerRecursively(widget.Object.Layer);
        effect.SetPosition(widget.Transform.Position);
        effect.CheckAddComponent<UIFXRenderQueueModifier>().m_target = widget;
        if (time > 0)
            Destroy(effect, time);
        return effect;
    }

    /// <summary>Enlarges an object and shrinks it back within the given seconds.</summary>
    public static void ShowWidgetScaleAnimation(SceneObject obj, float scaleFactor, float duration) =>
        RunAnimation(obj, null, CreateScaleStep(scaleFactor, duration / 2), CreateScaleStep(1, duration / 2));

    /// <summary>Shrinks an object from five times its size to normal, like a stamp that comes down.</summary>
    public static void StampEffect(SceneObject obj, StdCallbackFunc? cb)
    {
        obj.SetActive(true);
        obj.SetScale(5);
        RunAnimation(obj, cb, CreateScaleStep(1, 0.3f));
    }

    /// <summary>Slides an object from outside the window to its current position.</summary>
    public static void SlideOutEffect(SceneObject obj, UISlideType type, StdCallbackFunc? cb)
    {
        obj.SetActive(true);
        var widget = obj.NeedInChildren<Widget>();
        var target = widget.Transform.Position;
        var corners = widget.WorldCorners;
        var view = VisibleRect;
        // The distance from the window's centre at which the whole widget is just outside.
        var outsideX = view.Width / 2 + corners[2].X - target.X;
        var outsideY = view.Height / 2 + corners[2].Y - target.Y;
        obj.SetPosition(type switch
        {
            UISlideType.LEFT_TO_RIGHT => target with { X = -outsideX },
            UISlideType.RIGHT_TO_LEFT => target with { X = outsideX },
            UISlideType.TOP_TO_BOTTOM => target with { Y = outsideY },
            _ => target with { Y = -outsideY },
        });
        RunAnimation(widget.Object, cb, JsonTree.Create(
            "type", "position", "duration", 0.5f, "position", target, "world_space", true, "method", "BounceOut"));
    }

    /// <summary>Returns whether the player has enough money. If not, shows a message.</summary>
    public static bool CheckHaveMoney(int count) => CheckHasEnough("money", count);

    public static bool CheckHaveDiamond(int count) => CheckHasEnough("diamond", count);

    /// <summary>Shows the children with the given name and hides all others.</summary>
    /// <returns>The last child that is shown, or null.</returns>
    public static SceneObject? MutualActivate(SceneObject parent, string child_name)
    {
        SceneObject? shown = null;
        foreach (var child in parent.GetSubObjects().ToList())
        {
            child.SetActive(child.Name == child_name);
            if (child.ActiveSelf)
                shown = child;
        }
        return shown;
    }

    /// <summary>Returns the icon of a resource, by a code such as "D"; empty if there is none.</summary>
    public static string GetResourceIcon(string type)
    {
        var rows = (ConfigManager.GetConfig("currency") ?? JsonTree.Empty).Values.OfType<JsonTree>();
        return rows.FirstOrDefault(row => row.GetString("property") == type)?.GetString("icon") ?? "";
    }

    private static bool CheckHasEnough(string resource, int count)
    {
        if (count == 0 || GlobalManager.main_actor!.GetPropController().GetInt(resource) >= count)
            return true;
        instance.ShowMessage("s_error_no_enough_" + resource);
        return false;
    }

    private static JsonTree CreateScaleStep(float scale, float seconds) =>
        JsonTree.Create("type", "scale", "duration", seconds, "scale", new Vector3(scale));

    /// <summary>
    /// Runs animation steps on an object, one after another. Cancels earlier steps on the same object without calling
    /// their callback.
    /// </summary>
    private static void RunAnimation(SceneObject obj, StdCallbackFunc? cb, params ReadOnlySpan<JsonTree> steps)
    {
        var sequence = obj.CheckAddComponent<UITweenSequence>();
        sequence.Clear();
        foreach (var step in steps)
            sequence.AddTweener(step);
        sequence.SetOnFinished(() => cb?.Invoke());
        sequence.Begin();
    }
}
