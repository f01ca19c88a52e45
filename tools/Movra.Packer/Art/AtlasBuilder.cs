using System.Runtime.InteropServices;
using Movra.Engine.Assets;

namespace Movra.Packer.Art;

/// <summary>
/// Packs drawings into textures. The edge pixels of each sprite are repeated around it, so that neighbouring sprites
/// never show at its edges.
/// </summary>
public static class AtlasBuilder
{
    public const float Scale = 2;

    private const int EdgeWidth = Raster.Grid;

    /// <summary>
    /// Builds the atlas of the given name. If the drawings don't fit into one texture, the next ones are named
    /// "name-2", "name-3" and so on.
    /// </summary>
    public static IEnumerable<(string Name, Bitmap Picture, object Description)> Build(string name, IReadOnlyList<Drawing> drawings)
    {
        var rasters = new Raster[drawings.Count];
        Parallel.For(0, drawings.Count, i => rasters[i] = drawings[i].Render(Scale));

        const int TotalEdgeWidth = EdgeWidth * 2;
        var sizes =
            rasters.Select(r => (RoundUpToGrid(r.Width) + TotalEdgeWidth, RoundUpToGrid(r.Height) + TotalEdgeWidth))
            .ToArray();
        for (int start = 0, page = 1; start < rasters.Length; page++)
        {
            var layout = AtlasLayout.ArrangeAsManyAsFit(sizes[start..])
                ?? throw ContentException.At(drawings[start].Element, "the drawing is too large for a texture");
            var end = start + layout.Positions.Length;
            yield return BuildPage(page == 1 ? name : $"{name}-{page}", [.. drawings.Take(start..end)], rasters[start..end], layout);
            start = end;
        }
    }

    private static (string, Bitmap, object) BuildPage(
        string name, Drawing[] drawings, Raster[] rasters, ((int X, int Y)[] Positions, int Width, int Height) layout)
    {
        var pixels = new uint[layout.Width * layout.Height];
        var sprites = new SortedDictionary<string, object>(StringComparer.Ordinal);
        for (var i = 0; i < rasters.Length; i++)
        {
            var (x, y) = (layout.Positions[i].X + EdgeWidth, layout.Positions[i].Y + EdgeWidth);
            Copy(rasters[i], pixels, layout.Width, x, y);
            var sprite = Describe(drawings[i], rasters[i], x, y);
            foreach (var spriteName in drawings[i].Names)
                if (!sprites.TryAdd(spriteName, sprite))
                    throw ContentException.At(drawings[i].Element, $"there are two sprites \"{spriteName}\"");
        }

        Raster.BleedColours(pixels, layout.Width, layout.Height, rings: 8);
        return (name, FlipRows(pixels, layout.Width, layout.Height), new { texture = $"atlases/{name}", scale = Scale, sprites });
    }

    // Reverses the rows, because the engine's pictures begin with the bottom row.
    private static Bitmap FlipRows(uint[] pixels, int width, int height)
    {
        var picture = new Bitmap(width, height);
        var rows = MemoryMarshal.Cast<byte, uint>(picture.Rgba.AsSpan());
        for (var y = 0; y < height; y++)
            pixels.AsSpan(y * width, width).CopyTo(rows.Slice((height - 1 - y) * width, width));
        return picture;
    }

    private static int RoundUpToGrid(int length) => (length + Raster.Grid - 1) / Raster.Grid * Raster.Grid;

    private static void Copy(Raster raster, uint[] pixels, int width, int left, int top)
    {
        for (var y = -EdgeWidth; y < raster.Height + EdgeWidth; y++)
        {
            var rowStart = Math.Clamp(y, 0, raster.Height - 1) * raster.Width;
            for (var x = -EdgeWidth; x < raster.Width + EdgeWidth; x++)
                pixels[(top + y) * width + left + x] = raster.Pixels[rowStart + Math.Clamp(x, 0, raster.Width - 1)];
        }
    }

    private static object Describe(Drawing drawing, Raster raster, int x, int y)
    {
        int[] pad = [raster.PadLeft, raster.PadBottom, raster.PadRight, raster.PadTop];
        // Subtracts the trimmed edges, because the borders are measured from the edges of the trimmed sprite.
        var border = drawing.Slice?.Select((units, side) => Math.Max(0, (int)MathF.Round(units * Scale) - pad[side])).ToArray();
        return new { x, y, w = raster.Width, h = raster.Height, border, pad = pad.Any(p => p != 0) ? pad : null };
    }
}
