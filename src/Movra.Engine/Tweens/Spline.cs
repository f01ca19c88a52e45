using System.Numerics;

namespace Movra.Engine.Tweens;

/// <summary>
/// A smooth curve through points (a Catmull-Rom spline), on which objects can move at constant speed. Two points make a
/// straight line.
/// </summary>
public sealed class Spline
{
    private const int SamplesPerSegment = 10;

    private readonly Vector3[] _points;

    /// <summary>The length of the curve from its start to each sample.</summary>
    private readonly float[] _lengths;

    public Spline(params ReadOnlySpan<Vector3> points)
    {
        _points = points.ToArray();
        var segments = Math.Max(0, points.Length - 1);
        _lengths = new float[segments * SamplesPerSegment + 1];
        var previous = segments > 0 ? _points[0] : default;
        for (var i = 1; i < _lengths.Length; i++)
        {
            var next = AtSample(i);
            _lengths[i] = _lengths[i - 1] + Vector3.Distance(previous, next);
            previous = next;
        }
    }

    public float Length => _lengths[^1];

    /// <summary>Returns the point at a fraction of the curve's length, from 0 at the start to 1 at the end.</summary>
    public Vector3 At(float fraction)
    {
        if (_points.Length < 2 || Length == 0)
            return _points.Length == 0 ? default : _points[0];
        var distance = fraction * Length;
        var index = Array.BinarySearch(_lengths, distance);
        var nextSample = Math.Clamp(index >= 0 ? index : ~index, 1, _lengths.Length - 1);
        var sampleLength = _lengths[nextSample] - _lengths[nextSample - 1];
        return AtSample(
            nextSample - 1 + (sampleLength == 0 ? 0 : (distance - _lengths[nextSample - 1]) / sampleLength));
    }

    private Vector3 AtSample(float sample)
    {
        var segment = Math.Clamp((int)(sample / SamplesPerSegment), 0, _points.Length - 2);
        var t = sample / SamplesPerSegment - segment;
        var (a, b) = (_points[segment], _points[segment + 1]);
        if (_points.Length == 2)
            return a + (b - a) * t;
        // Extends the curve in a straight line beyond its first and last points.
        var previous = segment > 0 ? _points[segment - 1] : 2 * a - b;
        var next = segment + 2 < _points.Length ? _points[segment + 2] : 2 * b - a;
        return 0.5f * (2 * a + (b - previous) * t + (2 * previous - 5 * a + 4 * b - next) * (t * t)
            + (3 * a - previous - 3 * b + next) * (t * t * t));
    }
}
