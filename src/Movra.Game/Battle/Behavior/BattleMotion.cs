namespace Movra.Game;

/// <summary>Creates movements that advance with the steps of the battle, not with the frames.</summary>
internal static class BattleMotion
{
    /// <summary>
    /// Moves an object along a path that begins at the first point. The movement can be stopped by its name.
    /// </summary>
    public static Tween MoveAlong(
        SceneObject obj, string name, ReadOnlySpan<Vector3> points, float seconds, Easing easing = Easing.Linear,
        bool turnToPath = false) =>
        Tween.Path(obj, points, seconds, turnToPath).Ease(easing).Named(name).Manual();

    public static Tween MoveTo(SceneObject obj, string name, Vector3 goal, float seconds,
        Easing easing = Easing.Linear) =>
        Tween.Position(obj, goal, seconds).Ease(easing).Named(name).Manual();

    /// <summary>
    /// Returns the top of a path that rises from one point at the given angle and falls to another. The top is halfway.
    /// </summary>
    public static Vector3 Apex(Vector3 from, Vector3 to, float degrees, float minHeight = float.MinValue)
    {
        var half = (to - from) / 2;
        return from + half
            + Vector3.UnitY * Math.Max(minHeight, MathF.Tan(degrees * Rotations.RadiansPerDegree) * half.Length());
    }
}
