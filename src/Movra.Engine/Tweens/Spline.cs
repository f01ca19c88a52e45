using System.Numerics;

namespace Movra.Engine.Tweens;

/// <summary>
/// A smooth curve through points (a Catmull-Rom spline), on which objects can move at constant speed. Two points make a
/// straight line.
/// </summary>
public sealed class Spline
{
    private const int Samples = 10;

    private readonly Vector3[] _points;

    /// <summary>The length of the curve from its start to each sample.</summary>
    private readonly float[] _lengths;

    public Spline(params ReadOnlySpan<Vector3> points)
    {
        _points = points.ToArray();
        var parts = Math.Max(0, points.Length - 1);
        _lengths = new float[parts * Samples + 1];
        var last = parts > 0 ? _points[0] : default;
        for (var i = 1; i < _lengths.Length; i++)
        {
            var next = AtSample(i);
            _lengths[i] = _lengths[i - 1] + Vector3.Distance(last, next);
            last = next;
        }
    }

    public float Length => _lengths[^1];

    /// <summary>Returns the point after a share of the curve's length, from 0 to 1.</summary>
    public Vector3 At(float share)
    {
        if (_points.Length < 2 || Length == 0)
            return _points.Length == 0 ? default : _points[0];
        var way = share * Length;
        var found = Array.BinarySearch(_lengths, way);
        var after = Math.Clamp(found >= 0 ? found : ~found, 1, _lengths.Length - 1);
        var step = _lengths[after] - _lengths[after - 1];
        return AtSample(after - 1 + (step == 0 ? 0 : (way - _lengths[after - 1]) / step));
    }

    private Vector3 AtSample(float sample)
    {
        var part = Math.Clamp((int)(sample / Samples), 0, _points.Length - 2);
        var t = sample / Samples - part;
        var (a, b) = (_points[part], _points[part + 1]);
        if (_points.Length == 2)
            return a + (b - a) * t;
        // Extends the curve in a straight line beyond its first and last points.
        var before = part > 0 ? _points[part - 1] : 2 * a - b;
        var after = part + 2 < _points.Length ? _points[part + 2] : 2 * b - a;
        return 0.5f * (2 * a + (b - before) * t + (2 * before - 5 * a + 4 * b - after) * (t * t)
            + (3 * a - before - 3 * b + after) * (t * t * t));
    }
}
