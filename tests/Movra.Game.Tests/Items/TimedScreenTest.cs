using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Items;

/// <summary>An <see cref="ItemScreenTest"/> that turns the clock and is left alone by the other lords.</summary>
/// <param name="now">When it begins, in Unix seconds.</param>
public abstract class TimedScreenTest(string beginning, string stage = "new", long now = 1_700_000_000,
    string? during = null)
    : ItemScreenTest(beginning, stage, during)
{
    private protected ManualClock Clock { get; } = new() { UtcNow = DateTimeOffset.FromUnixTimeSeconds(now) };

    protected override bool HasHabits => false;

    protected long Now => Clock.UtcNow.ToUnixTimeSeconds();

    public override void Dispose()
    {
        base.Dispose();
        Clock.Dispose();
        GC.SuppressFinalize(this);
    }
}
