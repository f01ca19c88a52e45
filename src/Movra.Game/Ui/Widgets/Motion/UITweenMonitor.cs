namespace Movra.Game;

/// <summary>
/// Runs one step of an animation on an object. A step is a tree: its "type" is "position", "alpha", "scale" or "rot",
/// with the target under that key, a "duration" and an easing "method", or "group" with steps to run at once in
/// "value".
/// </summary>
public sealed class UITweenMonitor
{
    /// <summary>Keeps later steps from taking over a tween of this one.</summary>
    private const int TweenGroup = 1;

    private readonly List<TweenComponent> m_tweenList = [];
    private SceneObject? m_sceneObject;
    private Action? m_cb;

    public SceneObject? sceneObject => m_sceneObject;

    /// <summary>Ends the step before and starts this one.</summary>
    /// <param name="cb">Called once when everything has arrived, before this returns if that takes no time.</param>
    public void Start(SceneObject go, JsonTree step, Action? cb)
    {
        Clear();
        (m_sceneObject, m_cb) = (go, cb);
        try
        {
            if (step.GetString("type") == "group")
                foreach (var (_, part) in Target<JsonTree>(step, "value"))
                {
                    Keep(__BeginTweener(
                        part as JsonTree
                            ?? throw new ArgumentException("a part of a group of tweens is no tree", nameof(step))));
                }
            else
                Keep(__BeginTweener(step));
        }
        catch
        {
            Clear();
            throw;
        }
        if (IsAllFinished())
            cb?.Invoke();
    }

    /// <summary>Stops the step where it is, without its callback.</summary>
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

    /// <summary>Starts one movement; null for a type that there isn't.</summary>
    public TweenComponent? __BeginTweener(JsonTree step)
    {
        var go = m_sceneObject!;
        var duration = step.GetFloat("duration");
        TweenComponent? tween = step.GetString("type") switch
        {
            "position" => PositionTween.Begin(go, duration, Target<Vector3>(step, "position"),
                step.GetBool("world_space")),
            "alpha" => AlphaTween.Begin(go, duration, step.GetFloat("alpha")),
            "scale" => ScaleTween.Begin(go, duration, Target<Vector3>(step, "scale")),
            "rot" => RotationTween.Begin(go, duration, Target<Quaternion>(step, "rot")),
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

    private void Keep(TweenComponent? tween)
    {
        if (tween is null)
            return;
        m_tweenList.Add(tween);
        if (tween.Enabled)
            tween.SetFinished(OnTweenFinished);
    }

    private static T Target<T>(JsonTree step, string key) =>
        step.GetObject(key) is T value
            ? value
            : throw new ArgumentException($"a tween without its \"{key}\": {step}", nameof(step));
}
