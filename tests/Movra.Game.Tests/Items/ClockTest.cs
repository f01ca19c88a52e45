using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Items;

/// <summary>Base class of tests that advance the clock. NPCs are inactive, so that they don't interfere.</summary>
/// <param name="now">The time at which the test starts, in Unix seconds.</param>
public abstract class ClockTest(string initialData, string stage = "new", long now = 1_700_000_000,
    string? runningEvent = null)
    : PlayerTest(initialData, stage, runningEvent)
{
    private protected ManualClock Clock { get; } = new() { UtcNow = DateTimeOffset.FromUnixTimeSeconds(now) };

    protected override bool HasNpcActivity => false;

    protected long Now => Clock.UtcNow.ToUnixTimeSeconds();

    public override void Dispose()
    {
        base.Dispose();
        Clock.Dispose();
        GC.SuppressFinalize(this);
    }
}
