using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Packer.Art;

/// <summary>Repeats the lighting of the engine's toon shader, so that a baked figure looks like the live one.</summary>
internal static class ToonLight
{
    /// <summary>
    /// Marks vertices with toon shading. It takes the place of the strength with which cloth flutters, because figures
    /// never flutter.
    /// </summary>
    public const float ToonMarker = -1;

    public static bool IsToon(in MeshVertex vertex) => vertex.Uv.X == ToonMarker;

    public static bool IsInk(in MeshVertex vertex) => IsToon(vertex) && vertex.Uv.Y < 0;

    public static Vector3 Ink(Vector3 own) => own * own * 0.2f + new Vector3(0.07f, 0.04f, 0.09f);

    public static Vector3 Shade(Vector3 own, float gloss, Vector3 normal, Vector3 toEye, Vector3 toSun, Vector3 sunColor)
    {
        var facing = Vector3.Dot(normal, toSun);
        var dark = own * Vector3.Lerp(own, Vector3.One, 0.55f) * new Vector3(0.8f, 0.69f, 0.84f) * (0.95f + 0.15f * normal.Y);
        var lit = own * Vector3.Lerp(Vector3.One, sunColor, 0.2f) * (0.92f + 0.2f * facing);
        var mirrored = Vector3.Reflect(-toEye, normal);
        var away = Vector3.Normalize(toEye * Vector3.Dot(toEye, toSun) - toSun + new Vector3(0, 0.75f, 0));
        var rim = Step(0.5f, 0.3f, Vector3.Dot(normal, toEye)) * Step(0.3f, 0.7f, Vector3.Dot(normal, away));
        return Vector3.Lerp(dark, lit, Step(0.1f, 0.3f, facing)) * (1 + gloss * (0.34f * Step(-0.05f, 0.2f, mirrored.Y) - 0.2f))
            + new Vector3(gloss * 0.4f * Step(0.86f, 0.92f, Vector3.Dot(mirrored, toSun)))
            + (own * 0.4f + new Vector3(0.14f, 0.24f, 0.34f)) * rim;
    }

    private static float Step(float from, float to, float value)
    {
        var t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }
}
