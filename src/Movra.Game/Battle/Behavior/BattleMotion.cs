namespace Movra.Game;

/// <summary>Creates tweens that advance with the steps of the battle.</summary>
internal static class BattleMotion
{
    /// <summary>
    /// Moves an object along a path that begins at the first point. <see cref="Tween.StopAll(SceneObject, string)"/>
    /// can stop the movement by its name.
    /// </summary>
    public static Tween MoveAlong(
        SceneObject unit, string name, ReadOnlySpan<Vector3> points, float seconds, Easing easing = Easing.Linear,
        bool turnToPath = false) =>
        Tween.Path(unit, points, seconds, turnToPath).Ease(easing).Named(name).Manual();

    public static Tween MoveTo(SceneObject go, string name, Vector3 goal, float seconds,
        Easing easing = Easing.Linear) =>
        Tween.Position(go, goal, seconds).Ease(easing).Named(name).Manual();

    /// <summary>Returns the highest point of a throw at the given angle.</summary>
    public static Vector3 Apex(Vector3 from, Vector3 to, float degrees, float minHeight = float.MinValue)
    {
        var half = (to - from) / 2;
        return from + half
            + Vector3.UnitY * Math.Max(minHeight, MathF.Tan(degrees * Rotations.ToRadians) * half.Length());
    }
}
