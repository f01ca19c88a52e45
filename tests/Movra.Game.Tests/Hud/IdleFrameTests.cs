using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Shot;

namespace Movra.Game.Tests.Hud;

public sealed class IdleFrameTests
{
    [WindowFact]
    public void The_city_under_the_main_screen_allocates_nothing_between_the_ticks_of_its_clocks()
    {
        using var game = new SampleGame(new WindowOptions { IsHidden = true });
        game.Show("City");
        game.Play(120);

        var least = long.MaxValue;
        for (var i = 0; i < 12; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            game.Play(10);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }

        Assert.Equal(0, least);
    }
}
