using System.Numerics;

namespace Movra.Game.Tests.Core;

public class XUtilTests
{
    [Theory]
    [InlineData(0, "0")]
    [InlineData(1024, "1024")]
    [InlineData(1025, "1.0K")]
    [InlineData(1536, "1.5K")]
    [InlineData(1048576, "1024.0K")]
    [InlineData(3145728, "3.0M")]
    public void Sizes_in_bytes_are_shortened(int bytes, string text) => Assert.Equal(text, XUtil.FormatBytes(bytes));

    [Fact]
    public void Random_choices_in_battles_are_the_same_for_the_same_seed()
    {
        var runs = Enumerable.Range(0, 2).Select(_ =>
        {
            GlobalManager.SetCombatRandomSeed(7);
            var list = Enumerable.Range(0, 20).ToList();
            XUtil.ShuffleDefinite(list);
            var picked = XUtil.RandomSelectDefinite(30, 5);
            return (list, picked, GlobalManager.combatRandom.debugCount);
        }).ToList();

        Assert.Equal(runs[0].list, runs[1].list);
        Assert.NotEqual(Enumerable.Range(0, 20), runs[0].list);
        Assert.Equal(runs[0].picked, runs[1].picked);
        Assert.Equal(5, runs[0].picked.Distinct().Count());
        Assert.Equal(19 + 30, runs[0].debugCount);
    }

    [Theory]
    [InlineData("5,5 15,5", true, "5,5 10,5")] // leaves the rectangle
    [InlineData("-5,5 5,5", true, "0,5 5,5")] // enters the rectangle
    [InlineData("15,5 -5,5", true, "10,5 0,5")] // crosses the rectangle
    [InlineData("-5,-5 15,15", true, "0,0 10,10")] // passes through two corners
    [InlineData("0,5 15,5", true, "0,5 10,5")] // starts on the border
    [InlineData("1,1 9,9", false, "1,1 9,9")] // lies inside
    [InlineData("-5,5 5,15", false, "-5,5 5,15")] // touches a corner
    [InlineData("-5,-5 -5,15", false, "-5,-5 -5,15")] // misses the rectangle
    public void Line_is_clipped_to_a_rectangle(string line, bool isClipped, string expected)
    {
        var ends = Points(line);

        Assert.Equal(isClipped,
            XUtil.GetRelationLine(ends[0], ends[1], Vector2.Zero, new Vector2(10), out var clippedStart,
                out var clippedEnd, false));
        Assert.Equal(Points(expected), new[] { clippedStart, clippedEnd });

        static Vector2[] Points(string text) =>
            [.. text.Split(' ').Select(p => p.Split(','))
                .Select(p => new Vector2(float.Parse(p[0]), float.Parse(p[1])))];
    }

    [Fact]
    public void Encryption_matches_the_servers_and_fails_with_short_keys()
    {
        Assert.Equal("LLPuGMW/ACkE7CXNIvrswg==", AESHelper.Encrypt("puzzle:42", "12345678 and more", "87654321"));
        Assert.ThrowsAny<Exception>(() => AESHelper.Encrypt("puzzle:42", "1234567", "87654321"));
        Assert.ThrowsAny<Exception>(() => AESHelper.Encrypt("puzzle:42", "12345678", "short"));
    }
}
