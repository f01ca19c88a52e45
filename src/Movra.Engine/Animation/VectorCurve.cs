/*
 * Sorts the keys by time and computes a slope for each one in the constructor, so that Evaluate
 * only has to find the surrounding pair of keys and blend their values and slopes with a cubic
 * polynomial. Before the first key and after the last, the curve holds that key's value.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;

namespace Movra.Engine.Animation;

/// <summary>
/// A vector that changes smoothly from key to key. Templates write each key as a time and its values: "0:0,0,0
/// 0.5:30,0,0 1:0,0,0". If the last key has the same value as the first, the curve also repeats smoothly. Two keys make
/// a straight line.
/// 0.5:30,0,0 1:0,0,0". If the last key equals the first, the curve also repeats smoothly. Two keys make a straight
/// line.
/// </summary>
public sealed class VectorCurve : IParsable<VectorCurve>
{
    private readonly (float Time, Vector3 Value)[] _keys;
    private readonly Vector3[] _slopes;

    public VectorCurve(params ReadOnlySpan<(float Time, Vector3 Value)> keys)
    {
        _keys = keys.ToArray();
        Array.Sort(_keys, static (a, b) => a.Time.CompareTo(b.Time));
        _slopes = new Vector3[_keys.Length];
        var last = _keys.Length - 1;
        // An inner key's slope is that of the line between its neighbors: with values 0, 10, 30 at
        // 0, 1, 3 seconds, the middle slope is 30 / 3 = 10 per second.
        for (var i = 1; i < last; i++)
            _slopes[i] = (_keys[i + 1].Value - _keys[i - 1].Value) / (_keys[i + 1].Time - _keys[i - 1].Time);
        // With more than two keys, the end slopes stay zero unless the first and last values
        // match. Then both ends share one slope, taken across the seam from the second-last key to
        // the second, so a loop has no kink.
        if (last == 1)
            _slopes[0] = _slopes[1] = (_keys[1].Value - _keys[0].Value) / (_keys[1].Time - _keys[0].Time);
        else if (last > 1 && _keys[0].Value == _keys[last].Value)
            _slopes[0] = _slopes[last] = (_keys[1].Value - _keys[last - 1].Value)
                / (_keys[1].Time - _keys[0].Time + _keys[last].Time - _keys[last - 1].Time);
    }

    public float EndTime => _keys.Length == 0 ? 0 : _keys[^1].Time;

    public Vector3 Evaluate(float time)
    {
        if (_keys.Length == 0)
            return Vector3.Zero;
        if (time <= _keys[0].Time)
            return _keys[0].Value;
        for (var i = 1; i < _keys.Length; i++)
        {
            if (time >= _keys[i].Time)
                continue;
            var a = _keys[i - 1];
            var b = _keys[i];
            var length = _keys[i].Time - _keys[i - 1].Time;
            var t = (time - a.Time) / length;
            var (t2, t3) = (t * t, t * t * t);
            // Slopes are per second but t runs from 0 to 1, hence the factor length. From 0 to 10
            // in 2 seconds with slopes of 5, t = 0.5 gives 1.25 + 5 - 1.25 = 5.
            return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * _slopes[i - 1]
                + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * _slopes[i];
        }
        return _keys[^1].Value;
    }

    public static VectorCurve Parse(string s, IFormatProvider? provider = null) =>
        TryParse(s, provider, out var curve) ? curve : throw new FormatException($"\"{s}\" is not a curve");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider,
        [MaybeNullWhen(false)] out VectorCurve result)
    {
        result = null;
        var words = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var keys = new (float, Vector3)[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            var parts = words[i].Split(':', ',');
            if (parts.Length != 4 || !TryParseNumber(parts[0], out var time)
                || !TryParseNumber(parts[1], out var x) || !TryParseNumber(parts[2], out var y)
                || !TryParseNumber(parts[3], out var z))
                return false;
            keys[i] = (time, new Vector3(x, y, z));
        }
        // Keys with equal times are refused, as the sort would leave their order undefined.
        if (keys.Length == 0 || keys.DistinctBy(k => k.Item1).Count() < keys.Length)
            return false;
        result = new VectorCurve(keys);
        return true;

        // Numbers are read the same way in every culture; the provider is ignored.
        static bool TryParseNumber(string text, out float number) =>
            float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number);
    }
}
