namespace Movra.Game;

/// <summary>
/// Moves copies of widgets to a point, one after another, and fades them out there. Touches reach the screen below.
/// </summary>
public class UIFlySceneObject : XUI
{
    private const string Screen = "FlySceneObjectUI";
    private const float FadeSeconds = 0.1f;

    private SceneObject ui = null!;

    public UIFlySceneObject() => m_clickThrough = true;

    /// <summary>Moves copies of widgets at a constant speed. The widgets themselves stay.</summary>
    /// <param name="target">The target position in world coordinates of the UI.</param>
    /// <param name="cb">Called after the last copy has disappeared.</param>
    public static void FlyToClone(IReadOnlyList<SceneObject> objects, Vector3 target, float time, float interval,
        StdCallbackFunc? cb) =>
            FlyToClone(objects, target, time, interval, cb, Easing.Linear);

    /// <summary>Moves the widgets themselves and fades them out at the target.</summary>
    /// <param name="carrier">The object that runs the timing. A new call for the same object cancels widgets that
    /// haven't started yet.</param>
    /// <param name="factor">The factor by which the widgets are scaled on the way.</param>
    public static void FlyTo(
        SceneObject carrier, IReadOnlyList<SceneObject> objects, Vector3 target, float factor, float time,
        float interval, bool world_space, StdCallbackFunc? cb) =>
        FlyTo(carrier, objects, target, factor, time, interval, world_space, cb, Easing.Linear);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Clear();
        var ps = e.ps;
        if (ps.GetObject("go_list") is not IEnumerable<SceneObject> sources
            || ps.GetObject("target_pos") is not Vector3 target)
        {
            GlobalManager.LogException(new InvalidOperationException("nothing to fly, or nowhere to fly to"), null,
                true, false);
            CloseUI();
            return;
        }
        var copies = sources.Where(static source => source != null).Select(Copy).ToList();
        UIMgr.AdjustDepthRecursive(ui, true, 1);
        FlyTo(Object, copies, target, ps.GetFloat("target_scale_factor", 1), ps.GetFloat("fly_time"),
            ps.GetFloat("fly_interval"),
            ps.GetBool("world_space"), OnArrived, ps.GetEnum("easing", Easing.Linear));

        void OnArrived()
        {
            Clear();
            CloseUI();
            (ps.GetObject("cb") as StdCallbackFunc)?.Invoke();
        }
    }

    public void Clear() => ui.DestroyAllChildren();

    protected override void OnStart()
    {
        base.OnStart();
        ui = Object.Need("ui");
    }

    protected static void FlyToClone(
        IReadOnlyList<SceneObject> objects, Vector3 target, float time, float interval, StdCallbackFunc? cb,
        Easing easing) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create(
            "go_list", objects, "target_pos", target, "target_scale_factor", 0.9f, "fly_time", time,
            "fly_interval", interval, "world_space", true, "cb", cb, "easing", (int)easing));

    protected static void FlyTo(
        SceneObject carrier, IReadOnlyList<SceneObject> objects, Vector3 target, float factor, float time,
        float interval, bool world_space, StdCallbackFunc? cb, Easing easing)
    {
        var sequence = carrier.CheckAddComponent<TimeSequence>();
        sequence.Clear();
        if (objects.Count == 0)
        {
            cb?.Invoke();
            return;
        }
        for (var i = 0; i < objects.Count; i++)
            sequence.AddDelayedAction(i * interval, objects[i],
                (go, index) => Fly((SceneObject)go!, index == objects.Count - 1));
        sequence.Begin();

        void Fly(SceneObject go, bool isLast)
        {
            // All movements take the same time, so the last widget to start is also the last to arrive.
            if (go.IsDying)
            {
                if (isLast)
                    cb?.Invoke();
                return;
            }
            ScaleTween.Begin(go, time, go.Transform.LocalScale * factor).Easing = easing;
            var flight = PositionTween.Begin(go, time, target, world_space);
            flight.Easing = easing;
            CallWhenFinished(flight, () => CallWhenFinished(AlphaTween.Begin(go, FadeSeconds, 0), () =>
            {
                if (isLast)
                    cb?.Invoke();
            }));
        }
    }

    /// <summary>
    /// Calls <paramref name="callback"/> when a tween finishes. If the tween has already ended, for example because it
    /// has no duration, calls at once.
    /// </summary>
    private static void CallWhenFinished(TweenComponent tween, Action callback)
    {
        if (tween.Enabled)
            tween.SetFinished(callback);
        else
            callback();
    }

    private SceneObject Copy(SceneObject source)
    {
        var copy = source.Clone(ui);
        copy.SetLayerRecursively(ui.Layer);
        if (copy.GetComponent<Widget>() is { } widget && source.GetComponent<Widget>() is { } original)
        {
            var (width, height) = (original.Width, original.Height);
            (widget.Left, widget.Right, widget.Top, widget.Bottom, widget.Center, widget.Middle) =
                (null, null, null, null, null, null);
            if (widget is not (Label or LayoutGroup))
                (widget.Width, widget.Height) = (width, height);
        }
        copy.SetPosition(source.GetPosition());
        return copy;
    }
}
