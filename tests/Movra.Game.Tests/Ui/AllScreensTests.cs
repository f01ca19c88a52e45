namespace Movra.Game.Tests.Ui;

public class AllScreensTests(AllScreensFixture fixture) : IClassFixture<AllScreensFixture>
{
    [Fact]
    public void Every_screen_opens_without_faults() => Expect.None(fixture.Faults);

    [Fact]
    public void A_double_click_is_charged_only_once()
    {
        var chargedButtons = fixture.DoubleClickPriceButtons();

        Assert.True(chargedButtons.TrueForAll(static button => button.LastPress == 1),
            string.Join('\n', chargedButtons.Where(static button => button.LastPress > 1)));
        Assert.True(chargedButtons.Count > 20, $"only {chargedButtons.Count} buttons charged the player");
    }
}
