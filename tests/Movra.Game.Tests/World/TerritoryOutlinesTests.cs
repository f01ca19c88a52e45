/*
 * Checks how claims to land turn into border cells and outlines, calling TerritoryOutlines
 * directly with no client or server.
 */
namespace Movra.Game.Tests.World;

public sealed class TerritoryOutlinesTests
{
    [Theory]
    [InlineData(false, 200, 2, false)]
    [InlineData(false, 50, 1, false)]
    [InlineData(true, 50, 1, true)]
    public void The_oldest_claim_keeps_a_cell_and_only_wonders_keep_water(bool isWonder, int time, int owner,
        bool hasWater)
    {
        // The claims at 50 and 54 compete for x = 52, and the earlier time wins: 200 against 100
        // gives it to owner 2, 50 against 100 to owner 1. The column x = 48 is water.
        var cells =
            TerritoryOutlines.Borders([Claim(50, 1, 1, time, isWonder), Claim(54, 1, 2, 100)], (x, _) => x == 48)
                .SelectMany(border => border).ToList();
        Assert.Equal(owner, cells.Single(cell => cell.x == 52).gid);
        Assert.Equal(hasWater, cells.Exists(cell => cell.x == 48));
    }

    [Fact]
    public void Separate_territories_of_one_alliance_each_have_a_full_outline()
    {
        var lines =
            TerritoryOutlines.TraceBorder(
                Assert.Single(TerritoryOutlines.Borders([Claim(50, 2, 1), Claim(80, 3, 1)], (_, _) => false)));
        // Each territory has four sides that span twice its size in x: 4 for size 2 and 6 for size
        // 3.
        Assert.Equal([4, 4, 4, 4, 6, 6, 6, 6], lines.Select(line => Math.Abs(line.To.X - line.From.X)).Order());
    }

    private static WorldFlagInfo Claim(int x, int size, int gid, int time = 0, bool isWonder = false) =>
        new(x, 50, default, size, time, false, gid, isWonder);
}
