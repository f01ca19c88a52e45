using Movra.Game.Tests.Core;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Alliance;

/// <summary>
/// Base of tests of what an officer does for his alliance over days, by taps. The test turns the clock.
/// </summary>
public abstract class OfficerTest(string beginning, string? during = null) : ItemScreenTest(beginning, during: during)
{
    private readonly ManualClock _clock = new();

    protected override bool HasHabits => false;

    protected ZubUnionController Union => Player.GetUnionController();

    public override void Dispose()
    {
        base.Dispose();
        _clock.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Pass(int seconds)
    {
        _clock.Add(seconds);
        Host.Frame(seconds);
        Ask("GroupAction.getWait");
        Host.Run(1.5f);
    }
}
