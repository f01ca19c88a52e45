namespace Movra.Game.Tests.Ui;

public class AllScreensTests(AllScreensFixture screens) : IClassFixture<AllScreensFixture>
{
    [Fact]
    public void Every_screen_opens_without_faults() => Expect.None(screens.Faults);

    [Fact]
    public void A_double_click_is_charged_only_once()
    {
        var paid = screens.DoubleClickPriceButtons();

        Assert.True(paid.TrueForAll(static price => price.Times == 1),
            string.Join('\n', paid.Where(static price => price.Times > 1)));
        Assert.True(paid.Count > 20, $"only {paid.Count} prices could be paid");
    }
}
