namespace Movra.Engine.Assets;

/// <summary>
/// Bends the outlines of letters so that they begin and end on whole pixels: feet on the line, small and capital
/// letters at heights of their own. Small texts look sharp that way, and their letters keep their widths.
/// </summary>
internal readonly struct GlyphHinting
{
    /// <summary>From this size in pixels on letters are sharp by themselves.</summary>
    public const float MaxSize = 48;

    // How far round letters reach beyond flat ones, for a size of 1.
    private const float Overshoot = 0.022f;

    private readonly float[] _from;
    private readonly float[] _to;

    /// <summary>The heights count in font units, with <paramref name="scale"/> pixels to each.</summary>
    public GlyphHinting(ReadOnlySpan<float> heights, float scale, float unitsPerSize)
    {
        var slack = Overshoot * unitsPerSize;
        _from = new float[heights.Length * 2 + 2];
        _to = new float[_from.Length];
        _from[0] = -slack;
        _to[0] = 0;
        var count = 2;
        foreach (var height in heights)
        {
            var target = MathF.Round(height * scale) / scale;
            // Capitals and digits may differ by less than the overshoot: they share a height then.
            if (height <= _from[count - 1])
                continue;
            (_from[count], _to[count]) = (height, target);
            _from[count + 1] = height + slack;
            _to[count + 1] = target;
            count += 2;
        }
        Array.Resize(ref _from, count);
        Array.Resize(ref _to, count);
    }

    public float Bend(float y)
    {
        if (y <= _from[0])
            return y + (_to[0] - _from[0]);
        for (var i = 1; i < _from.Length; i++)
            if (y <= _from[i])
                return _to[i - 1]
                    + (_to[i] - _to[i - 1]) * (y - _from[i - 1]) / Math.Max(1e-6f, _from[i] - _from[i - 1]);
        return y + (_to[^1] - _from[^1]);
    }
}
