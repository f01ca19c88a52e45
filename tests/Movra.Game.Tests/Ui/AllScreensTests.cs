namespace Movra.Game.Tests.Ui;

public class AllScreensTests(AllScreensFixture walk) : IClassFixture<AllScreensFixture>
{
    [Fact]
    public void Every_screen_opens_with_all_that_it_names() => Expect.None(walk.Faults);

    [Fact]
    public void A_double_click_pays_one_price()
    {
        var paid = walk.DoubleClickPrices();

        Assert.True(paid.TrueForAll(static price => price.Times == 1),
            string.Join('\n', paid.Where(static price => price.Times > 1)));
        Assert.True(paid.Count > 20, $"only {paid.Count} prices could be paid");
    }
}
