using System.Numerics;
using System.Runtime.Intrinsics;

namespace Movra.Packer.Art;

/// <summary>
/// Looks up a point in up to four shadow maps at once. This saves time, because each pixel of a picture needs fifteen
/// of them.
/// </summary>
internal sealed class FourShadowMaps
{
    private readonly float[] _a, _b, _c, _d;
    private readonly Vector128<float> _pixel, _width, _height;
    private readonly Vector128<int> _stride;
    private readonly Lanes _toLight, _right, _up, _away, _start;

    public FourShadowMaps(ReadOnlySpan<BakedShadowMap> views)
    {
        var lights = views.ToArray();
        (_a, _b, _c, _d) = (Depths(0), Depths(1), Depths(2), Depths(3));
        (_pixel, _width, _height) = (Each(v => v.PixelSize), Each(v => v.Width), Each(v => v.Height));
        _stride = Vector128.ConvertToInt32(_width);
        _toLight = new(Each(v => v.ToLight.X), Each(v => v.ToLight.Y), Each(v => v.ToLight.Z));
        _right = new(Each(v => v.ToPixels.M11), Each(v => v.ToPixels.M12), Each(v => v.ToPixels.M13));
        _up = new(Each(v => v.ToPixels.M21), Each(v => v.ToPixels.M22), Each(v => v.ToPixels.M23));
        _away = new(Each(v => v.ToPixels.M31), Each(v => v.ToPixels.M32), Each(v => v.ToPixels.M33));
        _start = new(Each(v => v.ToPixels.M41), Each(v => v.ToPixels.M42), Each(v => v.ToPixels.M43));

        float[] Depths(int light) => light < lights.Length ? lights[light].Depths : [0];

        // A missing light gets a shadow map of width 0, so every point is outside it.
        Vector128<float> Each(Func<BakedShadowMap, float> value) => Vector128.Create([.. lights.Select(value), .. new float[4 - lights.Length]]);
    }

    /// <summary>Returns the cosine of the angle between a normal and the direction to each light.</summary>
    public Vector128<float> CosinesTo(Vector3 normal) => normal.X * _toLight.X + normal.Y * _toLight.Y + normal.Z * _toLight.Z;

    /// <summary>
    /// Returns the distance from a point to the surface that hides each light from it; infinity if the light reaches
    /// the point.
    /// </summary>
    public Vector128<float> OccluderDistances(Vector3 place, Vector3 normal)
    {
        // Starts slightly above the surface, which would cast a shadow on itself otherwise.
        var x = Vector128.Create(place.X) + normal.X * _pixel * 1.8f;
        var y = Vector128.Create(place.Y) + normal.Y * _pixel * 1.8f;
        var z = Vector128.Create(place.Z) + normal.Z * _pixel * 1.8f;
        var column = Seen(_right.X, _up.X, _away.X, _start.X);
        var row = Seen(_right.Y, _up.Y, _away.Y, _start.Y);
        var inside = Vector128.GreaterThanOrEqual(Vector128.Min(column, row), Vector128<float>.Zero)
            & Vector128.LessThan(column, _width) & Vector128.LessThan(row, _height);
        if (inside == Vector128<float>.Zero)
            return Vector128.Create(float.PositiveInfinity);
        var at = (Vector128.ConvertToInt32(row) * _stride + Vector128.ConvertToInt32(column)) & inside.AsInt32();
        var depths = Vector128.Create(_a[at[0]], _b[at[1]], _c[at[2]], _d[at[3]]);
        var gap = Seen(_right.Z, _up.Z, _away.Z, _start.Z) - depths;
        return Vector128.ConditionalSelect(
            inside & Vector128.GreaterThan(gap, Vector128.Create(1.2f)), gap * _pixel, Vector128.Create(float.PositiveInfinity));

        Vector128<float> Seen(Vector128<float> right, Vector128<float> up, Vector128<float> away, Vector128<float> start) =>
            Vector128.MultiplyAddEstimate(away, z, Vector128.MultiplyAddEstimate(up, y, right * x)) + start;
    }

    private readonly record struct Lanes(Vector128<float> X, Vector128<float> Y, Vector128<float> Z);
}
