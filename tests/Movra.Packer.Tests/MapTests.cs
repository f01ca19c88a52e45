/*
 * Checks the map layers and the map picture with a tiny world of two islands that touch along a
 * river, and one wonder. CreateMap varies only the type and place of the wonder, and the
 * constructors it calls refuse a wrong place with a FormatException.
 */
using Movra.Engine.Assets;
using Movra.Game;
using Movra.Packer.Maps;

namespace Movra.Packer.Tests;

public class MapTests
{
    /// <summary>
    /// Corners as x, y pairs. Both islands span y 100 to 300 and share the edge x = 200, which
    /// becomes the river.
    /// </summary>
    private static readonly Dictionary<int, int[]> s_twoIslands = new()
    {
        [1] = [100, 100, 200, 100, 200, 300, 100, 300],
        [2] = [200, 100, 300, 100, 300, 300, 200, 300],
    };

    [Fact]
    public void ABridgeCrossesTheRiverAndBelongsToTheOuterIsland()
    {
        var map = CreateMap(WonderType.CheckPoint, 200, 200);
        // The wonder stands on the river at x = 200. Its cell belongs to island 1, while six rows
        // further, at y = 206, the river belongs to none.
        Assert.Equal([1, 1, 2], new[] { 190, 200, 210 }.Select(x => (int)map.Islands[MapLayers.Index(x, 200)]));
        Assert.Equal(0, map.Islands[MapLayers.Index(200, 206)]);
    }

    [Fact]
    public void APictureShowsTheWholeMapOrOneIslandAlone()
    {
        var picture = new MapPicture(CreateMap(WonderType.CheckPoint, 200, 200), 1);
        var (whole, island) = (Bitmap.Decode(picture.Encode()), Bitmap.Decode(picture.Encode(2)));
        Assert.Equal((MapPicture.Width, MapPicture.Height, MapPicture.Width / 2),
            (whole.Width, whole.Height, island.Width));
        Assert.All([150, 250], x => Assert.True(At(whole, x, 150) is var land && land.G > land.B));
        Assert.True(At(whole, 400, 150) is var sea && sea.G < sea.B);
        // Drawn alone, island 2 is opaque at x = 250, and both island 1 and the sea are
        // transparent.
        Assert.Equal([0, 255, 0], new[] { 150, 250, 400 }.Select(x => (int)At(island, x, 150).A));

        static (byte G, byte B, byte A) At(Bitmap pixels, int x, int y)
        {
            // A unit of y takes half as many pixels as a unit of x, and rows are counted from the
            // bottom. The division by Columns drops any remainder, so the picture width should be
            // a multiple of it.
            var scale = pixels.Width / MapLayers.Columns / 2f;
            var i = 4 * ((int)(x * scale) + (pixels.Height - 1 - (int)(y * scale / 2)) * pixels.Width);
            return (pixels.Rgba[i + 1], pixels.Rgba[i + 2], pixels.Rgba[i + 3]);
        }
    }

    [Theory]
    [InlineData(WonderType.CheckPoint, 150, 200)]
    [InlineData(WonderType.Small, 200, 200)]
    [InlineData(WonderType.Small, 151, 200)]
    [InlineData(WonderType.Small, 600, 200)]
    public void AWonderOnTheWrongTerrainIsRefused(WonderType type, int x, int y) =>
        Assert.Throws<FormatException>(() => CreateMap(type, x, y));

    private static MapLayers CreateMap(WonderType type, int x, int y) =>
        new(new MapSettings(1, [], "", 10, null, null, null), s_twoIslands, [new Landmark("1", type, x, y, 4, [1, 2])]);
}
