using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Movra.Engine;

/// <summary>
/// A smooth curve through keys. It is constant before the first key and after the last one. Templates separate the keys
/// by spaces and write each as "time,value", "time,value,slope" or "time,value,slope before,slope after".
/// </summary>
public sealed class Curve : IParsable<Curve>
{
    private readonly CurveKey[] _keys;

    public Curve(params ReadOnlySpan<CurveKey> keys)
    {
        _keys = keys.ToArray();
        Array.Sort(_keys, static (a, b) => a.Time.CompareTo(b.Time));
    }

    /// <summary>Rises from 0 to 1 at a constant rate.</summary>
    public static Curve Linear { get; } = new(new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1));

    /// <summary>Rises from 0 to 1, slowly at both ends.</summary>
    public static Curve EaseInOut { get; } = new(new CurveKey(0, 0), new CurveKey(1, 1));

    public IReadOnlyList<CurveKey> Keys => _keys;

    /// <summary>The time of the last key.</summary>
    public float EndTime => _keys.Length == 0 ? 0 : _keys[^1].Time;

    public float Evaluate(float time)
    {
        if (_keys.Length == 0)
            return 0;
        if (time <= _keys[0].Time)
            return _keys[0].Value;
        for (var i = 1; i < _keys.Length; i++)
        {
            ref readonly var b = ref _keys[i];
            if (time >= b.Time)
                continue;
            ref readonly var a = ref _keys[i - 1];
            var length = b.Time - a.Time;
            var t = (time - a.Time) / length;
            var t2 = t * t;
            var t3 = t2 * t;
            return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.OutSlope
                + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * b.InSlope;
        }
        return _keys[^1].Value;
    }

    /// <summary>
    /// Returns the value at a fraction of the curve's duration, where 0 is the first key and 1 the last.
    /// </summary>
    public float EvaluateNormalized(float fraction) =>
        _keys.Length == 0 ? fraction : Evaluate(_keys[0].Time + (_keys[^1].Time - _keys[0].Time) * fraction);

    public static Curve Parse(string s, IFormatProvider? provider = null) =>
        TryParse(s, provider, out var curve) ? curve : throw new FormatException($"\"{s}\" is not a curve");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider,
        [MaybeNullWhen(false)] out Curve result)
    {
        result = null;
        var words = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var keys = new CurveKey[words.Length];
        Span<float> numbers = stackalloc float[4];
        for (var i = 0; i < words.Length; i++)
        {
            var parts = words[i].Split(',');
            if (parts.Length is < 2 or > 4)
                return false;
            for (var p = 0; p < parts.Length; p++)
                if (!float.TryParse(parts[p], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[p]))
                    return false;
            var slope = parts.Length > 2 ? numbers[2] : 0;
            keys[i] = new CurveKey(numbers[0], numbers[1], slope, parts.Length > 3 ? numbers[3] : slope);
        }
        if (keys.Length == 0)
            return false;
        result = new Curve(keys);
        return true;
    }
}
