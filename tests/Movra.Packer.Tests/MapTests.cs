using Movra.Game;
using Movra.Packer.Maps;

namespace Movra.Packer.Tests;

public class MapTests
{
    private static readonly Dictionary<int, int[]> s_twoIslands = new()
    {
        [1] = [100, 100, 200, 100, 200, 300, 100, 300],
        [2] = [200, 100, 300, 100, 300, 300, 200, 300],
    };

    [Fact]
    public void ABridgeCrossesTheRiverAndBelongsToTheOuterIsland()
    {
        var map = Grow(WonderType.CheckPoint, 200, 200);
        Assert.Equal([1, 1, 2], new[] { 190, 200, 210 }.Select(x => (int)map.Islands[MapLayers.Index(x, 200)]));
        Assert.Equal(0, map.Islands[MapLayers.Index(200, 206)]);
    }

    [Theory]
    [InlineData(WonderType.CheckPoint, 150, 200)]
    [InlineData(WonderType.Small, 200, 200)]
    [InlineData(WonderType.Small, 151, 200)]
    [InlineData(WonderType.Small, 600, 200)]
    public void AWonderOffItsGroundIsRefused(WonderType type, int x, int y) => Assert.Throws<FormatException>(() => Grow(type, x, y));

    private static MapLayers Grow(WonderType type, int x, int y) =>
        new(new MapRecipe(1, [], "", 10, null, null, null), s_twoIslands, [new Landmark("1", type, x, y, 4, [1, 2])]);
}
