using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Packer.Art;

/// <summary>
/// Lights figures like the engine's toon shader, so that a baked figure looks like one in the running game.
/// </summary>
internal static class ToonLight
{
    /// <summary>
    /// The value of <c>Uv.X</c> that marks a vertex with toon shading. In other coloured vertices, <c>Uv.X</c> says how
    /// far they move in the wind.
    /// </summary>
    public const float ToonMarker = -1;

    public static bool IsToon(in MeshVertex vertex) => vertex.Uv.X == ToonMarker;

    public static bool IsOutline(in MeshVertex vertex) => IsToon(vertex) && vertex.Uv.Y < 0;

    public static Vector3 GetOutlineColor(Vector3 color) => color * color * 0.2f + new Vector3(0.07f, 0.04f, 0.09f);

    public static Vector3 Shade(Vector3 color, float gloss, Vector3 normal, Vector3 toEye, Vector3 toSun, Vector3 sunColor)
    {
        var facing = Vector3.Dot(normal, toSun);
        var dark = color * Vector3.Lerp(color, Vector3.One, 0.55f) * new Vector3(0.8f, 0.69f, 0.84f) * (0.95f + 0.15f * normal.Y);
        var lit = color * Vector3.Lerp(Vector3.One, sunColor, 0.2f) * (0.92f + 0.2f * facing);
        var reflection = Vector3.Reflect(-toEye, normal);
        var rimDirection = Vector3.Normalize(toEye * Vector3.Dot(toEye, toSun) - toSun + new Vector3(0, 0.75f, 0));
        var rim = SmoothStep(0.5f, 0.3f, Vector3.Dot(normal, toEye))
            * SmoothStep(0.3f, 0.7f, Vector3.Dot(normal, rimDirection));
        return Vector3.Lerp(dark, lit, SmoothStep(0.1f, 0.3f, facing)) * (1 + gloss * (0.34f * SmoothStep(-0.05f, 0.2f, reflection.Y) - 0.2f))
            + new Vector3(gloss * 0.4f * SmoothStep(0.86f, 0.92f, Vector3.Dot(reflection, toSun)))
            + (color * 0.4f + new Vector3(0.14f, 0.24f, 0.34f)) * rim;
    }

    private static float SmoothStep(float from, float to, float value)
    {
        var t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }
}
