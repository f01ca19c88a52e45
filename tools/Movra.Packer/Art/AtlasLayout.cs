namespace Movra.Packer.Art;

/// <summary>Packs rectangles into a small, roughly square area: the tallest first, each as low as possible.</summary>
public static class AtlasLayout
{
    private const int MaxSide = 4096;

    /// <summary>
    /// Returns the position of each rectangle, in the order of the sizes, and the size of the whole area; null when
    /// they don't fit.
    /// </summary>
    public static ((int X, int Y)[] Positions, int Width, int Height)? Arrange(
        IReadOnlyList<(int Width, int Height)> sizes)
    {
        var area = sizes.Sum(s => (long)s.Width * s.Height);
        for (var width = 64; width <= MaxSide; width *= 2)
        {
            if ((long)width * width < area && width < MaxSide || sizes.Any(s => s.Width > width))
                continue;
            var (positions, height) = PlaceAll(sizes, width);
            if (height <= Math.Min(width * 1.25, MaxSide))
                return (positions, width, (height + 15) / 16 * 16);
        }

        return null;
    }

    /// <summary>
    /// Packs the rectangles from the start of the list, roughly as many as fit. Returns null if not even the first one
    /// fits.
    /// </summary>
    public static ((int X, int Y)[] Positions, int Width, int Height)? ArrangeAsManyAsFit(
        (int Width, int Height)[] sizes)
    {
        for (var count = sizes.Length; count > 0; count -= Math.Max(1, count / 16))
            if (Arrange(sizes[..count]) is { } layout)
                return layout;
        return null;
    }

    private static ((int X, int Y)[] Positions, int Height) PlaceAll(IReadOnlyList<(int Width, int Height)> sizes,
        int width)
    {
        // The skyline: ranges of columns, each with the height up to which it is occupied.
        var skyline = new List<(int X, int Width, int Top)> { (0, width, 0) };
        var positions = new (int X, int Y)[sizes.Count];
        var height = 0;
        var tallestFirst = Enumerable.Range(0, sizes.Count)
            .OrderByDescending(i => sizes[i].Height).ThenByDescending(i => sizes[i].Width).ThenBy(i => i);
        foreach (var i in tallestFirst)
        {
            var (w, h) = sizes[i];
            var (best, bestTop) = (-1, int.MaxValue);
            for (var k = 0; k < skyline.Count && skyline[k].X + w <= width; k++)
            {
                var top = 0;
                for (int j = k, remainingWidth = w; remainingWidth > 0; remainingWidth -= skyline[j++].Width)
                    top = Math.Max(top, skyline[j].Top);
                if (top < bestTop)
                    (best, bestTop) = (k, top);
            }

            positions[i] = (skyline[best].X, bestTop);
            height = Math.Max(height, bestTop + h);
            var end = skyline[best].X + w;
            skyline.Insert(best, (skyline[best].X, w, bestTop + h));
            for (var j = best + 1; j < skyline.Count && skyline[j].X < end;)
            {
                var (x, runWidth, top) = skyline[j];
                if (x + runWidth <= end)
                {
                    skyline.RemoveAt(j);
                    continue;
                }

                skyline[j] = (end, x + runWidth - end, top);
                break;
            }
        }

        return (positions, height);
    }
}
