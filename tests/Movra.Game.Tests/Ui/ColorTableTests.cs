/*
 * Checks how XColorTable turns names, dotted numbers and quality levels into colors, text tags and
 * letters, including input that it can't read.
 */
namespace Movra.Game.Tests.Ui;

public class ColorTableTests
{
    [Theory]
    [InlineData("white", "636363", 1)]
    [InlineData("255.0.0", "FF0000", 1)]
    [InlineData("255.0.0.51", "FF0000", 0.2f)]
    [InlineData("1.2", "000000", 1)]
    [InlineData("no such", "000000", 1)]
    [InlineData("a.b.c", "000000", 1)]
    public void Names_and_numbers_become_colors(string name, string hex, float alpha)
    {
        // Dotted parts are red, green, blue and an optional alpha out of 255, so 51 gives 0.2.
        // Unreadable input gives opaque black.
        var color = XColorTable.NameToColor(name);
        Assert.Equal((hex, alpha), (color.ToHex(), color.A));
    }

    [Theory]
    [InlineData("[FFFFFF]", "[FFFFFF]")]
    [InlineData("[636363]", "[F63636]")]
    [InlineData("63", "[63FFFF]")]
    public void Color_codes_become_tags(string code, string tag) =>
        Assert.Equal(tag, XColorTable.ColorToBBCode(ColorConst.BBCodeToColor(code)));

    [Fact]
    public void Each_quality_has_a_color_and_letter()
    {
        string[] tags =
        [
            XColorTable.ItemQualityToBBCode(0), XColorTable.ItemQualityToBBCode(1), XColorTable.ItemQualityToBBCode(7),
            XColorTable.HeroQualityToBBCode(0), XColorTable.HeroQualityToBBCode(9),
            XColorTable.EquipQualityToBBColor(4), XColorTable.ColorToBBCode(XColorTable.MonsterQualityToColor(7)),
        ];
        Assert.Equal(["[FFFFFF]", "[FE8023]", "[D2A1E5]", "[FE8023]", "[D2A1E5]", "[00829E]", "[00829E]"], tags);
        // Quality 6 lies past S and falls back to D.
        Assert.Equal("DDSD", string.Concat(new[] { 0, 1, 5, 6 }.Select(XColorTable.HeroQualityToLetter)));
    }
}
