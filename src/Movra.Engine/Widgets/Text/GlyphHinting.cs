namespace Movra.Engine.Assets;

/// <summary>
/// Adjusts the outlines of letters vertically, so that the baseline and the tops of small and capital letters fall on
/// whole pixels. That makes small texts look sharp; the widths of letters don't change.
/// </summary>
internal readonly struct GlyphHinting
{
    /// <summary>The size in pixels from which letters look sharp without hinting.</summary>
    public const float MaxSize = 48;

    // How far round letters extend beyond flat ones, for a font size of 1.
    private const float Overshoot = 0.022f;

    private readonly float[] _from;
    private readonly float[] _to;

    /// <summary>
    /// Prepares the hinting for letters of the given heights, which are in font units of <paramref name="scale"/>
    /// pixels each.
    /// </summary>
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
            // Heights that differ by less than the overshoot, such as those of H and d, are treated as one.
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

    public float Adjust(float y)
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
