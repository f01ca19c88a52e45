namespace Movra.Game;

/// <summary>
/// Runs one step of an animation on an object. A step is a tree with a "type", a "duration" and an easing "method". The
/// type is "position", "alpha", "scale" or "rot", and the target value is under the same key. The type "group" runs all
/// steps in "value" at the same time.
/// </summary>
public sealed class UITweenMonitor
{
    /// <summary>
    /// The group number of the tweens that a step starts. Only tweens of group 0 are reused, so each step creates new
    /// ones.
    /// </summary>
    private const int TweenGroup = 1;

    private readonly List<TweenComponent> m_tweenList = [];
    private SceneObject? m_sceneObject;
    private Action? m_cb;

    public SceneObject? sceneObject => m_sceneObject;

    /// <summary>Stops the previous step and starts the given one.</summary>
    /// <param name="cb">Called when all tweens have finished. If they take no time, it is called before this method
    /// returns.</param>
    public void Start(SceneObject obj, JsonTree step, Action? cb)
    {
        Clear();
        (m_sceneObject, m_cb) = (obj, cb);
        try
        {
            if (step.GetString("type") == "group")
                foreach (var (_, groupStep) in GetTargetValue<JsonTree>(step, "value"))
                {
                    AddTween(__BeginTweener(
                        groupStep as JsonTree
                            ?? throw new ArgumentException("a part of a group of tweens is no tree", nameof(step))));
                }
            else
                AddTween(__BeginTweener(step));
        }
        catch
        {
            Clear();
            throw;
        }
        if (IsAllFinished())
            cb?.Invoke();
    }

    /// <summary>Stops the step where it is, without calling the callback.</summary>
    public void Clear()
    {
        foreach (var tween in m_tweenList)
        {
            if (tween == null)
                continue;
            tween.Enabled = false;
            EngineObject.Destroy(tween);
        }
        m_tweenList.Clear();
        (m_sceneObject, m_cb) = (null, null);
    }

    public bool IsAllFinished()
    {
        foreach (var tween in m_tweenList)
            if (tween != null && tween.Enabled)
                return false;
        return true;
    }

    /// <summary>Starts one tween. Returns null if its type is unknown.</summary>
    public TweenComponent? __BeginTweener(JsonTree step)
    {
        var obj = m_sceneObject!;
        var duration = step.GetFloat("duration");
        TweenComponent? tween = step.GetString("type") switch
        {
            "position" => PositionTween.Begin(obj, duration, GetTargetValue<Vector3>(step, "position"),
                step.GetBool("world_space")),
            "alpha" => AlphaTween.Begin(obj, duration, step.GetFloat("alpha")),
            "scale" => ScaleTween.Begin(obj, duration, GetTargetValue<Vector3>(step, "scale")),
            "rot" => RotationTween.Begin(obj, duration, GetTargetValue<Quaternion>(step, "rot")),
            _ => null,
        };
        if (tween is null)
            return null;
        tween.Group = TweenGroup;
        tween.Easing = step.GetString("method") switch
        {
            "EaseIn" => Easing.EaseIn,
            "EaseOut" => Easing.EaseOut,
            "EaseInOut" => Easing.EaseInOut,
            "BounceIn" => Easing.BounceIn,
            "BounceOut" => Easing.BounceOut,
            _ => Easing.Linear,
        };
        return tween;
    }

    public void OnTweenFinished()
    {
        if (IsAllFinished())
            m_cb?.Invoke();
    }

    private void AddTween(TweenComponent? tween)
    {
        if (tween is null)
            return;
        m_tweenList.Add(tween);
        if (tween.Enabled)
            tween.SetFinishedCallback(OnTweenFinished);
    }

    private static T GetTargetValue<T>(JsonTree step, string key) =>
        step.GetObject(key) is T value
            ? value
            : throw new ArgumentException($"a tween without its \"{key}\": {step}", nameof(step));
}
