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

    /// <summary>Moves an object in the world at some units a second.</summary>
    public static Tween PositionAtSpeed(SceneObject target, Vector3 to, float speed) =>
        Position(target, to, speed > 0 ? Vector3.Distance(target.Transform.Position, to) / speed : 0);

    public static Tween Scale(SceneObject target, Vector3 to, float seconds) =>
        new PropertyTween<Transform, Vector3>(target, target.Transform, to, seconds,
            static t => t.LocalScale, static (t, v) => t.LocalScale = v, Vector3.Lerp);

    /// <summary>Turns an object the shortest way to a rotation in the world.</summary>
    public static Tween Rotation(SceneObject target, Quaternion to, float seconds) =>
        new PropertyTween<Transform, Quaternion>(target, target.Transform, to, seconds,
            static t => t.Rotation, static (t, v) => t.Rotation = v, Quaternion.Slerp);

    public static Tween LocalRotation(SceneObject target, Quaternion to, float seconds) =>
        new PropertyTween<Transform, Quaternion>(target, target.Transform, to, seconds,
            static t => t.LocalRotation, static (t, v) => t.LocalRotation = v, Quaternion.Slerp);

    /// <summary>Adds to an object's local Euler angles, over as many whole turns as are asked for.</summary>
    public static Tween RotateBy(SceneObject target, Vector3 degrees, float seconds) =>
        new PropertyTween<Transform, Vector3>(target, target.Transform, degrees, seconds,
            static t => t.LocalEulerAngles, static (t, v) => t.LocalEulerAngles = v,
            static (from, by, share) => from + by * share);

    /// <summary>Fades the first thing with an alpha on an object or below it.</summary>
    public static Tween Alpha(SceneObject target, float to, float seconds) =>
        new PropertyTween<IHasAlpha?, float>(target, target.GetComponentInChildren<IHasAlpha>(), to, seconds,
            static t => t?.Alpha ?? 1, static (t, v) => SetAlpha(t, v), float.Lerp);

    /// <summary>Tints the first thing with a colour on an object or below it.</summary>
    public static Tween Tint(SceneObject target, Color to, float seconds) =>
        new PropertyTween<IHasColor?, Color>(target, target.GetComponentInChildren<IHasColor>(), to, seconds,
            static t => t?.Color ?? Color.White, static (t, v) => SetColor(t, v), Color.Lerp);

    /// <summary>Hands a number on its way from one value to another to a call at each step.</summary>
    public static Tween Value(float from, float to, float seconds, Action<float> step, SceneObject? owner = null) =>
        new PropertyTween<Action<float>, float>(owner, step, to, seconds, _ => from, static (call, v) => call(v),
            float.Lerp);

    /// <summary>
    /// Moves an object through points in the world at an even pace, the first being where it starts: straight for two
    /// of them, else along a smooth curve.
    /// </summary>
    /// <param name="turn">Makes the object look where it goes.</param>
    public static Tween Path(SceneObject target, ReadOnlySpan<Vector3> points, float seconds, bool turn = false) =>
        new PathTween(target, new Spline(points), seconds, turn);

    /// <summary>
    /// Shakes an object within some distance of its place; the shaking dies down and leaves it where it was.
    /// </summary>
    public static Tween Shake(SceneObject target, Vector3 amount, float seconds) =>
        new ShakeTween(target, amount, seconds).Ease(Easing.Linear);

    /// <summary>
    /// Stops every tween, or those of an object, or those of an object by name. They leave things where they are.
    /// </summary>
    public static void StopAll(SceneObject? target = null, string? name = null)
    {
        foreach (var tween in TweenRunner.Current.Of(target, name))
            tween.Stop();
    }

    public static void PauseAll(SceneObject target, bool pause = true)
    {
        foreach (var tween in TweenRunner.Current.Of(target, null))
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
