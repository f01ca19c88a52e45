namespace Movra.Game;

/// <summary>Small movements and checks that many screens share.</summary>
public partial class UIMgr
{
    /// <summary>Shows an effect just in front of a widget; null when there is no such template.</summary>
    /// <param name="time">Seconds after which it goes; 0 for never.</param>
    public SceneObject? PlayFX(Widget wg, string fx_name, float time = 0, SceneObject? parent = null)
    {
        if (GlobalManager.CreateTemplate(parent != null ? parent : GlobalManager.sceneRoot, fx_name) is not { } effect)
            return null;
        effect.SetLayerRecursively(wg.Object.Layer);
        effect.SetPosition(wg.Transform.Position);
        effect.CheckAddComponent<UIFXRenderQueueModifier>().m_target = wg;
        if (time > 0)
            Destroy(effect, time);
        return effect;
    }

    /// <summary>Lets something swell and shrink back within some seconds.</summary>
    public static void ShowWidgetScaleAnimation(SceneObject go, float scaleFactor, float keepTime) =>
        Move(go, null, ScaleStep(scaleFactor, keepTime / 2), ScaleStep(1, keepTime / 2));

    /// <summary>Lets something come down like a stamp.</summary>
    public static void StampEffect(SceneObject go, StdCallbackFunc? cb)
    {
        go.SetActive(true);
        go.SetScale(5);
        Move(go, cb, ScaleStep(1, 0.3f));
    }

    /// <summary>Lets something slide to its place from outside the window.</summary>
    public static void SlideOutEffect(SceneObject go, UISlideType type, StdCallbackFunc? cb)
    {
        go.SetActive(true);
        var widget = go.NeedInChildren<Widget>();
        var place = widget.Transform.Position;
        var corners = widget.WorldCorners;
        var view = UIView;
        // As far as the widget reaches beyond its pivot.
        var right = view.Width / 2 + corners[2].X - place.X;
        var top = view.Height / 2 + corners[2].Y - place.Y;
        go.SetPosition(type switch
        {
            UISlideType.LEFT_TO_RIGHT => place with { X = -right },
            UISlideType.RIGHT_TO_LEFT => place with { X = right },
            UISlideType.TOP_TO_BOTTOM => place with { Y = top },
            _ => place with { Y = -top },
        });
        Move(widget.Object, cb, JsonTree.Create(
            "type", "position", "duration", 0.5f, "position", place, "world_space", true, "method", "BounceOut"));
    }

    /// <summary>Whether the player has that much money; says so if not.</summary>
    public static bool CheckHaveMoney(int count) => CheckHave("money", count);

    public static bool CheckHaveDiamond(int count) => CheckHave("diamond", count);

    /// <summary>Shows the children of a name and hides all others.</summary>
    /// <returns>The last one that is shown.</returns>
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

    /// <summary>The icon of a kind of goods such as "D"; empty for any other.</summary>
    public static string GetResourceIcon(string type)
    {
        var rows = (ConfigManager.GetConfig("currency") ?? JsonTree.Empty).Values.OfType<JsonTree>();
        return rows.FirstOrDefault(row => row.GetString("property") == type)?.GetString("icon") ?? "";
    }

    private static bool CheckHave(string goods, int count)
    {
        if (count == 0 || GlobalManager.main_actor!.GetPropController().GetInt(goods) >= count)
            return true;
        instance.ShowMessage("s_error_no_enough_" + goods);
        return false;
    }

    private static JsonTree ScaleStep(float scale, float seconds) =>
        JsonTree.Create("type", "scale", "duration", seconds, "scale", new Vector3(scale));

    /// <summary>Each movement takes the place of the one before, and of its callback.</summary>
    private static void Move(SceneObject go, StdCallbackFunc? cb, params ReadOnlySpan<JsonTree> steps)
    {
        var sequence = go.CheckAddComponent<UITweenSequence>();
        sequence.Clear();
        foreach (var step in steps)
            sequence.AddTweener(step);
        sequence.SetOnFinished(() => cb?.Invoke());
        sequence.Begin();
    }
}
