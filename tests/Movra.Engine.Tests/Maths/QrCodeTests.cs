namespace Movra.Engine.Tests.Maths;

public sealed class QrCodeTests
{
    [Theory]
    [InlineData(false, 25, 0)]
    [InlineData(true, 33, 4)]
    public void Three_corners_contain_finder_patterns(bool quietZone, int size, int margin)
    {
        var code = QrCode.Create("https://example.org/invite?id=7", quietZone);
        Assert.Equal(size, code.Size);
        var pixels = code.ToBitmap(3);
        Assert.Equal(size * 3, pixels.Width);
        // Read from the edge inwards, a finder pattern is dark, light, dark for three modules, light and dark. The
        // lower right corner has none.
        Assert.Equal("#-###-#", ReadCorner(left: true, top: true));
        Assert.Equal("#-###-#", ReadCorner(left: false, top: true));
        Assert.Equal("#-###-#", ReadCorner(left: true, top: false));
        Assert.NotEqual("#-###-#", ReadCorner(left: false, top: false));

        string ReadCorner(bool left, bool top) => string.Concat(Enumerable.Range(0, 7).Select(i =>
        {
            var (column, row) = (left ? margin + i : size - 1 - margin - i, top ? size - 1 - margin - 3 : margin + 3);
            return pixels[column * 3 + 1, row * 3 + 1].R == 0 ? '#' : '-';
        }));
    }
}
