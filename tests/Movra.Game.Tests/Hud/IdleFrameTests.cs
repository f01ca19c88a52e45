/*
 * Runs a sample city in a hidden window and measures what the current thread allocates while
 * nothing happens.
 */
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Shot;

namespace Movra.Game.Tests.Hud;

public sealed class IdleFrameTests
{
    [WindowFact]
    public void An_idle_city_allocates_no_memory_between_clock_ticks()
    {
        using var game = new SampleGame(new WindowOptions { IsHidden = true });
        game.Show("City");
        game.RunFrames(120);

        // Keeps the smallest of 12 samples, since a clock tick may fall into some of them.
        var minAllocation = long.MaxValue;
        for (var i = 0; i < 12; i++)
        {
            var allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
            game.RunFrames(10);
            minAllocation = Math.Min(minAllocation, GC.GetAllocatedBytesForCurrentThread() - allocatedBefore);
        }

        Assert.Equal(0, minAllocation);
    }
}
