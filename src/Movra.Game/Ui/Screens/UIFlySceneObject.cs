namespace Movra.Game;

/// <summary>
/// Moves widgets or copies of them to a point, one after another, and fades them out there. Touches reach the screen
/// below.
/// </summary>
public class UIFlySceneObject : XUI
{
    private const string Screen = "FlySceneObjectUI";
    private const float FadeSeconds = 0.1f;

    private SceneObject m_container = null!;

    public UIFlySceneObject() => m_clickThrough = true;

    /// <summary>Moves copies of widgets at a constant speed. The widgets themselves stay.</summary>
    /// <param name="target">The target position in world coordinates of the UI.</param>
    /// <param name="cb">Called after the last copy has disappeared.</param>
    public static void FlyToClone(IReadOnlyList<SceneObject> objects, Vector3 target, float time, float interval,
        StdCallbackFunc? cb) =>
            FlyToClone(objects, target, time, interval, cb, Easing.Linear);

    /// <summary>Moves the widgets themselves and fades them out at the target.</summary>
    /// <param name="timerObject">The object whose timer starts the widgets. A new call for the same object cancels
    /// widgets
    /// that haven't started yet.</param>
    /// <param name="scaleFactor">The factor by which the widgets are scaled on the way.</param>
    public static void FlyTo(
        SceneObject timerObject, IReadOnlyList<SceneObject> objects, Vector3 target, float scaleFactor, float time,
        float interval, bool world_space, StdCallbackFunc? cb) =>
        FlyTo(timerObject, objects, target, scaleFactor, time, interval, world_space, cb, Easing.Linear);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Clear();
        var parameters = e.ps;
        if (parameters.GetObject("go_list") is not IEnumerable<SceneObject> sources
            || parameters.GetObject("target_pos") is not Vector3 target)
        {
            GlobalManager.LogException(new InvalidOperationException("nothing to fly, or nowhere to fly to"), null,
                true, false);
            CloseUI();
            return;
        }
        var copies = sources.Where(static source => source != null).Select(Copy).ToList();
        UIMgr.AdjustDepthRecursive(m_container, true, 1);
        FlyTo(Object, copies, target, parameters.GetFloat("target_scale_factor", 1), parameters.GetFloat("fly_time"),
            parameters.GetFloat("fly_interval"),
            parameters.GetBool("world_space"), OnArrived, parameters.GetEnum("easing", Easing.Linear));

        void OnArrived()
        {
            Clear();
            CloseUI();
            (parameters.GetObject("cb") as StdCallbackFunc)?.Invoke();
        }
    }

    public void Clear() => m_container.DestroyAllChildren();

    protected override void OnStart()
    {
        base.OnStart();
        m_container = Object.Need("ui");
    }

    protected static void FlyToClone(
        IReadOnlyList<SceneObject> objects, Vector3 target, float time, float interval, StdCallbackFunc? cb,
        Easing easing) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create(
            "go_list", objects, "target_pos", target, "target_scale_factor", 0.9f, "fly_time", time,
            "fly_interval", interval, "world_space", true, "cb", cb, "easing", (int)easing));

    protected static void FlyTo(
        SceneObject timerObject, IReadOnlyList<SceneObject> objects, Vector3 target, float scaleFactor, float time,
        float interval, bool world_space, StdCallbackFunc? cb, Easing easing)
    {
        var sequence = timerObject.CheckAddComponent<TimeSequence>();
        sequence.Clear();
        if (objects.Count == 0)
        {
            cb?.Invoke();
            return;
        }
        for (var i = 0; i < objects.Count; i++)
            sequence.AddDelayedAction(i * interval, objects[i],
                (flyingObject, index) => Fly((SceneObject)flyingObject!, index == objects.Count - 1));
        sequence.Begin();

        void Fly(SceneObject flyingObject, bool isLast)
        {
            // Only the last widget calls the callback. It arrives last, because all movements take the same time.
            if (flyingObject.IsBeingDestroyed)
            {
                if (isLast)
                    cb?.Invoke();
                return;
            }
            ScaleTween.Begin(flyingObject, time, flyingObject.Transform.LocalScale * scaleFactor).Easing = easing;
            var movement = PositionTween.Begin(flyingObject, time, target, world_space);
            movement.Easing = easing;
            CallWhenFinished(movement, () => CallWhenFinished(AlphaTween.Begin(flyingObject, FadeSeconds, 0), () =>
            {
                if (isLast)
                    cb?.Invoke();
            }));
        }
    }

    /// <summary>
    /// Calls <paramref name="callback"/> when a tween finishes, or at once if the tween has already ended, for example
    /// because it has no duration.
    /// </summary>
    private static void CallWhenFinished(TweenComponent tween, Action callback)
    {
        if (tween.Enabled)
            tween.SetFinishedCallback(callback);
        else
            callback();
    }

    private SceneObject Copy(SceneObject source)
    {
        var copy = source.Clone(m_container);
        copy.SetLayerRecursively(m_container.Layer);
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
