using System.Numerics;
using System.Runtime.Intrinsics;

namespace Movra.Packer.Art;

/// <summary>
/// Looks up a point in up to four shadow maps at once. This saves time, because each pixel of a picture is looked up in
/// fifteen shadow maps.
/// </summary>
internal sealed class FourShadowMaps
{
    private readonly float[] _a, _b, _c, _d;
    private readonly Vector128<float> _pixelSizes, _widths, _heights;
    private readonly Vector128<int> _stride;
    private readonly FourVectors _toLight, _right, _up, _away, _origin;

    public FourShadowMaps(ReadOnlySpan<BakedShadowMap> shadowMaps)
    {
        var maps = shadowMaps.ToArray();
        (_a, _b, _c, _d) = (Depths(0), Depths(1), Depths(2), Depths(3));
        (_pixelSizes, _widths, _heights) =
            (ValuesOf(v => v.PixelSize), ValuesOf(v => v.Width), ValuesOf(v => v.Height));
        _stride = Vector128.ConvertToInt32(_widths);
        _toLight = new(ValuesOf(v => v.ToLight.X), ValuesOf(v => v.ToLight.Y), ValuesOf(v => v.ToLight.Z));
        _right = new(ValuesOf(v => v.ToPixels.M11), ValuesOf(v => v.ToPixels.M12), ValuesOf(v => v.ToPixels.M13));
        _up = new(ValuesOf(v => v.ToPixels.M21), ValuesOf(v => v.ToPixels.M22), ValuesOf(v => v.ToPixels.M23));
        _away = new(ValuesOf(v => v.ToPixels.M31), ValuesOf(v => v.ToPixels.M32), ValuesOf(v => v.ToPixels.M33));
        _origin = new(ValuesOf(v => v.ToPixels.M41), ValuesOf(v => v.ToPixels.M42), ValuesOf(v => v.ToPixels.M43));

        float[] Depths(int index) => index < maps.Length ? maps[index].Depths : [0];

        // Gives a missing light a shadow map of width 0, so that every point is outside the map and counts as lit.
        Vector128<float> ValuesOf(Func<BakedShadowMap, float> value) => Vector128.Create([.. maps.Select(value), .. new float[4 - maps.Length]]);
    }

    /// <summary>Returns the cosine of the angle between a normal and the direction to each light.</summary>
    public Vector128<float> CosinesTo(Vector3 normal) => normal.X * _toLight.X + normal.Y * _toLight.Y + normal.Z * _toLight.Z;

    /// <summary>
    /// Returns, for each light, the distance from a point to the surface that blocks the light, or infinity if the
    /// light reaches the point.
    /// </summary>
    public Vector128<float> FindOccluderDistances(Vector3 point, Vector3 normal)
    {
        // Starts slightly above the surface, which would otherwise cast a shadow on itself.
        var x = Vector128.Create(point.X) + normal.X * _pixelSizes * 1.8f;
        var y = Vector128.Create(point.Y) + normal.Y * _pixelSizes * 1.8f;
        var z = Vector128.Create(point.Z) + normal.Z * _pixelSizes * 1.8f;
        var column = Project(_right.X, _up.X, _away.X, _origin.X);
        var row = Project(_right.Y, _up.Y, _away.Y, _origin.Y);
        var inside = Vector128.GreaterThanOrEqual(Vector128.Min(column, row), Vector128<float>.Zero)
            & Vector128.LessThan(column, _widths) & Vector128.LessThan(row, _heights);
        if (inside == Vector128<float>.Zero)
            return Vector128.Create(float.PositiveInfinity);
        var indices = (Vector128.ConvertToInt32(row) * _stride + Vector128.ConvertToInt32(column)) & inside.AsInt32();
        var depths = Vector128.Create(_a[indices[0]], _b[indices[1]], _c[indices[2]], _d[indices[3]]);
        var gap = Project(_right.Z, _up.Z, _away.Z, _origin.Z) - depths;
        return Vector128.ConditionalSelect(
            inside & Vector128.GreaterThan(gap, Vector128.Create(1.2f)), gap * _pixelSizes, Vector128.Create(float.PositiveInfinity));

        Vector128<float> Project(Vector128<float> right, Vector128<float> up, Vector128<float> away, Vector128<float> origin) =>
            Vector128.MultiplyAddEstimate(away, z, Vector128.MultiplyAddEstimate(up, y, right * x)) + origin;
    }

    private readonly record struct FourVectors(Vector128<float> X, Vector128<float> Y, Vector128<float> Z);
}
