using Movra.Shot;

namespace Movra.Game.Tests.Ui;

public class AllScreensTests
{
    [Fact]
    public void Every_screen_opens_with_all_that_it_names()
    {
        using var game = new SampleGame();

        Assert.Empty(game.Screens.SelectMany(screen => game.Show(screen).Select(fault => $"{screen}: {fault}")));
    }
}
