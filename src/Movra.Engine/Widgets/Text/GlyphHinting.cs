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

    private readonly float[] _heights;
    private readonly float[] _hintedHeights;

    /// <summary>
    /// Prepares the hinting for letters of the given heights, in font units. One font unit is <paramref name="scale"/>
    /// pixels high.
    /// </summary>
    public GlyphHinting(ReadOnlySpan<float> heights, float scale, float unitsPerEm)
    {
        var overshoot = Overshoot * unitsPerEm;
        _heights = new float[heights.Length * 2 + 2];
        _hintedHeights = new float[_heights.Length];
        _heights[0] = -overshoot;
        _hintedHeights[0] = 0;
        var count = 2;
        foreach (var height in heights)
        {
            var target = MathF.Round(height * scale) / scale;
            // Heights that differ by less than the overshoot, such as those of H and d, are treated as one.
            if (height <= _heights[count - 1])
                continue;
            (_heights[count], _hintedHeights[count]) = (height, target);
            _heights[count + 1] = height + overshoot;
            _hintedHeights[count + 1] = target;
            count += 2;
        }
        Array.Resize(ref _heights, count);
        Array.Resize(ref _hintedHeights, count);
    }

    public float Adjust(float y)
    {
        if (y <= _heights[0])
            return y + (_hintedHeights[0] - _heights[0]);
        for (var i = 1; i < _heights.Length; i++)
            if (y <= _heights[i])
                return _hintedHeights[i - 1]
                    + (_hintedHeights[i] - _hintedHeights[i - 1]) * (y - _heights[i - 1]) / Math.Max(1e-6f,
                        _heights[i] - _heights[i - 1]);
        return y + (_hintedHeights[^1] - _heights[^1]);
    }
}
