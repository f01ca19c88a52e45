namespace Movra.Game;

/// <summary>Moves that the battle's steps drive.</summary>
internal static class BattleMotion
{
    /// <summary>Through points, the first being the start; by its name it can be stopped.</summary>
    public static Tween Along(
        SceneObject go, string name, ReadOnlySpan<Vector3> points, float seconds, Easing easing = Easing.Linear,
        bool turn = false) =>
        Tween.Path(go, points, seconds, turn).Ease(easing).Named(name).Manual();

    public static Tween To(SceneObject go, string name, Vector3 goal, float seconds, Easing easing = Easing.Linear) =>
        Tween.Position(go, goal, seconds).Ease(easing).Named(name).Manual();

    /// <summary>The top of a throw at an angle.</summary>
    public static Vector3 Apex(Vector3 from, Vector3 to, float degrees, float leastHeight = float.MinValue)
    {
        var half = (to - from) / 2;
        return from + half
            + Vector3.UnitY * Math.Max(leastHeight, MathF.Tan(degrees * Rotations.ToRadians) * half.Length());
    }
}
