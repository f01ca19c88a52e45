using System.Numerics;

namespace Movra.Engine.Tweens;

public abstract partial class Tween
{
    public static Tween Position(SceneObject target, Vector3 to, float seconds) =>
        new PropertyTween<Transform, Vector3>(target, target.Transform, to, seconds,
            static t => t.Position, static (t, v) => t.Position = v, Vector3.Lerp);

    public static Tween LocalPosition(SceneObject target, Vector3 to, float seconds) =>
        new PropertyTween<Transform, Vector3>(target, target.Transform, to, seconds,
            static t => t.LocalPosition, static (t, v) => t.LocalPosition = v, Vector3.Lerp);

    /// <summary>Moves an object in world space at a speed in units per second.</summary>
    public static Tween PositionAtSpeed(SceneObject target, Vector3 to, float speed) =>
        Position(target, to, speed > 0 ? Vector3.Distance(target.Transform.Position, to) / speed : 0);

    public static Tween Scale(SceneObject target, Vector3 to, float seconds) =>
        new PropertyTween<Transform, Vector3>(target, target.Transform, to, seconds,
            static t => t.LocalScale, static (t, v) => t.LocalScale = v, Vector3.Lerp);

    /// <summary>Turns an object to a rotation in world space, by the shortest way.</summary>
    public static Tween Rotation(SceneObject target, Quaternion to, float seconds) =>
        new PropertyTween<Transform, Quaternion>(target, target.Transform, to, seconds,
            static t => t.Rotation, static (t, v) => t.Rotation = v, Quaternion.Slerp);

    public static Tween LocalRotation(SceneObject target, Quaternion to, float seconds) =>
        new PropertyTween<Transform, Quaternion>(target, target.Transform, to, seconds,
            static t => t.LocalRotation, static (t, v) => t.LocalRotation = v, Quaternion.Slerp);

    /// <summary>
    /// Rotates an object by angles that are added to its local Euler angles. More than one full turn is possible.
    /// </summary>
    public static Tween RotateBy(SceneObject target, Vector3 degrees, float seconds) =>
        new PropertyTween<Transform, Vector3>(target, target.Transform, degrees, seconds,
            static t => t.LocalEulerAngles, static (t, v) => t.LocalEulerAngles = v,
            static (from, by, share) => from + by * share);

    /// <summary>
    /// Fades the first component that implements <see cref="IHasAlpha"/>, on an object or its descendants.
    /// </summary>
    public static Tween Alpha(SceneObject target, float to, float seconds) =>
        new PropertyTween<IHasAlpha?, float>(target, target.GetComponentInChildren<IHasAlpha>(), to, seconds,
            static t => t?.Alpha ?? 1, static (t, v) => SetAlpha(t, v), float.Lerp);

    /// <summary>
    /// Tints the first component that implements <see cref="IHasColor"/>, on an object or its descendants.
    /// </summary>
    public static Tween Tint(SceneObject target, Color to, float seconds) =>
        new PropertyTween<IHasColor?, Color>(target, target.GetComponentInChildren<IHasColor>(), to, seconds,
            static t => t?.Color ?? Color.White, static (t, v) => SetColor(t, v), Color.Lerp);

    /// <summary>Changes a number over time, and passes it to a function at each step.</summary>
    public static Tween Value(float from, float to, float seconds, Action<float> step, SceneObject? owner = null) =>
        new PropertyTween<Action<float>, float>(owner, step, to, seconds, _ => from, static (call, v) => call(v),
            float.Lerp);

    /// <summary>
    /// Moves an object through points in world space at constant speed. The object starts at the first point. Two
    /// points make a straight line, more points a smooth curve.
    /// </summary>
    /// <param name="facesForward">Whether the object looks in the direction in which it moves.</param>
    public static Tween Path(SceneObject target, ReadOnlySpan<Vector3> points, float seconds,
        bool facesForward = false) =>
        new PathTween(target, new Spline(points), seconds, facesForward);

    /// <summary>Shakes an object around its position. The movement gets weaker and ends where it started.</summary>
    public static Tween Shake(SceneObject target, Vector3 amount, float seconds) =>
        new ShakeTween(target, amount, seconds).Ease(Easing.Linear);

    /// <summary>
    /// Stops the tweens that have the given target and name. Null matches every target or name. The values stay as they
    /// are.
    /// </summary>
    public static void StopAll(SceneObject? target = null, string? name = null)
    {
        foreach (var tween in TweenRunner.Current.Find(target, name))
            tween.Stop();
    }

    public static void PauseAll(SceneObject target, bool pause = true)
    {
        foreach (var tween in TweenRunner.Current.Find(target, null))
            tween.IsPaused = pause;
    }

    private static void SetAlpha(IHasAlpha? target, float alpha)
    {
        if (target != null)
            target.Alpha = alpha;
    }

    private static void SetColor(IHasColor? target, Color color)
    {
        if (target != null)
            target.Color = color;
    }
}
