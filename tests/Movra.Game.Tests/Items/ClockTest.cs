using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Items;

/// <summary>An <see cref="PlayerTest"/> that turns the clock and is left alone by the other lords.</summary>
/// <param name="now">When it begins, in Unix seconds.</param>
public abstract class ClockTest(string beginning, string stage = "new", long now = 1_700_000_000,
    string? runningEvent = null)
    : PlayerTest(beginning, stage, runningEvent)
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
