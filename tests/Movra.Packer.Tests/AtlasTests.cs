/*
 * Packs small drawings into an atlas and checks the index and the pixels that come out. Pack
 * writes the drawings to a temporary content folder, runs the packer and returns the sprites'
 * entries with the decoded picture. ReadArea and Numbers take the positions and borders from an
 * entry. The layout of many sprites is tested directly on AtlasLayout, without files.
 */
using System.IO.Compression;
using System.Text.Json;
using Movra.Engine.Assets;
using Movra.Packer.Art;
using SkiaSharp;

namespace Movra.Packer.Tests;

public sealed class AtlasTests : IDisposable
{
    private readonly ContentFolder _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void SpritesAreAtTheirIndexedPositionsAndTheirEdgesAreRepeated()
    {
        // One box has two names, so "red" and "crimson" must both be in the index and lead to red
        // pixels.
        var (sprites, picture) = Pack("""
            <box name="red crimson" size="10 6" fill="#f00"/>
            <box name="green" size="8" fill="#0f0"/>
            <box name="blue" size="300 4" fill="#00f"/>
            """);
        foreach (var (name, colour) in new[]
        {
            ("red", SKColors.Red), ("green", SKColors.Lime), ("blue", SKColors.Blue), ("crimson", SKColors.Red),
        })
        {
            var (x, y, w, h) = ReadArea(sprites.GetProperty(name));
            // The area is checked with 2 more pixels on each side, where the colour of the edge
            // must be repeated.
            for (var py = y - 2; py < y + h + 2; py++)
                for (var px = x - 2; px < x + w + 2; px++)
                    Assert.Equal(colour, picture.GetPixel(px, py));
        }
    }

    [Fact]
    public void AShadowReachesBeyondTheBoxAndDoesNotStretch()
    {
        var (sprites, _) = Pack("""<box name="card" size="40 30" radius="8" fill="#fff" shadow="0 4 0 0 #000"/>""");
        var card = sprites.GetProperty("card");
        // At 2 pixels per unit, the width is 40 * 2 = 80. The shadow makes the box 4 units taller,
        // so the height is (30 + 4) * 2 = 68. The pad of -8 is the same 4 units in pixels.
        Assert.Equal((80, 68), (ReadArea(card).W, ReadArea(card).H));
        Assert.Equal([0, -8, 0, 0], Numbers(card, "pad"));
        // Each border is 9 units wide (the radius of 8 and 1 more), at 2 pixels per unit. The shadow adds 4 units
        // below.
        Assert.Equal([18, 26, 18, 18], Numbers(card, "border"));
    }

    [Fact]
    public void ManySpritesFitWithoutOverlapping()
    {
        // The fixed seed gives the same sizes in each run, so the limit on wasted space below does
        // not depend on luck. Sides are 4 to 179 pixels long, as the upper bound is excluded.
        var random = new Random(1);
        var sizes = Enumerable.Range(0, 400)
            .Select(_ => (Width: random.Next(4, 180), Height: random.Next(4, 180))).ToList();
        var (positions, width, height) = AtlasLayout.Arrange(sizes)!.Value;
        // One flag per pixel shows an overlap as a flag that is already set. A sprite outside the
        // picture fails too, because the index leaves the array.
        var taken = new bool[width, height];
        for (var i = 0; i < sizes.Count; i++)
            for (var x = 0; x < sizes[i].Width; x++)
                for (var y = 0; y < sizes[i].Height; y++)
                {
                    Assert.False(taken[positions[i].X + x, positions[i].Y + y]);
                    taken[positions[i].X + x, positions[i].Y + y] = true;
                }

        // More than three quarters of the picture must be covered. A sprite 5000 wide does not
        // fit, which Arrange reports with null.
        Assert.True(sizes.Sum(s => s.Width * s.Height) > 0.75 * width * height);
        Assert.Null(AtlasLayout.Arrange([(5000, 10)]));
    }

    private (JsonElement Sprites, SKBitmap Picture) Pack(string drawings)
    {
        Assert.Empty(_content.Write("art/ui.xml", $"<atlas>{drawings}</atlas>").Pack().Errors);
        return (JsonDocument.Parse(_content["builtin/atlases/ui.json"]).RootElement.GetProperty("sprites"),
            ReadPicture(_content.PackedPath("builtin/atlases/ui.pixels")));
    }

    /// <summary>
    /// Reads the full-size picture, which comes first in the file. Its rows are stored from bottom to top.
    /// </summary>
    private static SKBitmap ReadPicture(string file)
    {
        var bytes = File.ReadAllBytes(file);
        var (width, height) = PackedPicture.ReadSize(bytes);
        // The 8 bytes before the compressed data hold the size that was read above.
        using var pixels = new ZLibStream(new MemoryStream(bytes[8..]), CompressionMode.Decompress);
        var picture = new SKBitmap(width, height);
        var pixel = new byte[4];
        // The first row in the file belongs at the bottom: with a height of 4 it goes to y = 3,
        // and the last to y = 0. Pixels are four bytes, red, green, blue and alpha, and
        // ReadExactly throws if the data ends early.
        for (var y = height - 1; y >= 0; y--)
            for (var x = 0; x < width; x++)
            {
                pixels.ReadExactly(pixel);
                picture.SetPixel(x, y, new SKColor(pixel[0], pixel[1], pixel[2], pixel[3]));
            }
        return picture;
    }

    private static (int X, int Y, int W, int H) ReadArea(JsonElement sprite) =>
        (Number(sprite, "x"), Number(sprite, "y"), Number(sprite, "w"), Number(sprite, "h"));

    private static int Number(JsonElement sprite, string name) => sprite.GetProperty(name).GetInt32();

    private static int[] Numbers(JsonElement sprite, string name) =>
        [.. sprite.GetProperty(name).EnumerateArray().Select(n => n.GetInt32())];
}
