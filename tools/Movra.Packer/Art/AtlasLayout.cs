namespace Movra.Packer.Art;

/// <summary>Places rectangles of known sizes in one as small and square as it gets, highest first, each as low as it can lie.</summary>
public static class AtlasLayout
{
    private const int MaxSide = 4096;

    /// <summary>The places in the order of the sizes, and the size of the whole; null when they don't fit.</summary>
    public static ((int X, int Y)[] Places, int Width, int Height)? Arrange(IReadOnlyList<(int Width, int Height)> sizes)
    {
        var area = sizes.Sum(s => (long)s.Width * s.Height);
        for (var width = 64; width <= MaxSide; width *= 2)
        {
            if ((long)width * width < area && width < MaxSide || sizes.Any(s => s.Width > width))
                continue;
            var (places, height) = Place(sizes, width);
            if (height <= Math.Min(width * 1.25, MaxSide))
                return (places, width, (height + 15) / 16 * 16);
        }

        return null;
    }

    /// <summary>As many of the first sizes as fit; null when not even one does.</summary>
    public static ((int X, int Y)[] Places, int Width, int Height)? ArrangeMost((int Width, int Height)[] sizes)
    {
        for (var count = sizes.Length; count > 0; count -= Math.Max(1, count / 16))
            if (Arrange(sizes[..count]) is { } layout)
                return layout;
        return null;
    }

    private static ((int X, int Y)[] Places, int Height) Place(IReadOnlyList<(int Width, int Height)> sizes, int width)
    {
        // The skyline: how high the occupied part reaches in each run of columns.
        var line = new List<(int X, int Width, int Top)> { (0, width, 0) };
        var places = new (int X, int Y)[sizes.Count];
        var height = 0;
        var tallestFirst = Enumerable.Range(0, sizes.Count)
            .OrderByDescending(i => sizes[i].Height).ThenByDescending(i => sizes[i].Width).ThenBy(i => i);
        foreach (var i in tallestFirst)
        {
            var (w, h) = sizes[i];
            var (best, bestTop) = (-1, int.MaxValue);
            for (var k = 0; k < line.Count && line[k].X + w <= width; k++)
            {
                var top = 0;
                for (int j = k, left = w; left > 0; left -= line[j++].Width)
                    top = Math.Max(top, line[j].Top);
                if (top < bestTop)
                    (best, bestTop) = (k, top);
            }

            places[i] = (line[best].X, bestTop);
            height = Math.Max(height, bestTop + h);
            var end = line[best].X + w;
            line.Insert(best, (line[best].X, w, bestTop + h));
            for (var j = best + 1; j < line.Count && line[j].X < end;)
            {
                var (x, runWidth, top) = line[j];
                if (x + runWidth <= end)
                {
                    line.RemoveAt(j);
                    continue;
                }

                line[j] = (end, x + runWidth - end, top);
                break;
            }
        }

        return (places, height);
    }
}
