using Movra.Game.Tests.Core;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Alliance;

/// <summary>
/// Base class of tests in which an officer uses the alliance's screens over several days. The test sets the clock.
/// </summary>
public abstract class OfficerTest(string initialData, string? runningEvent = null)
    : PlayerTest(initialData, runningEvent: runningEvent)
{
    private readonly ManualClock _clock = new();

    protected override bool HasNpcActivity => false;

    protected ZubUnionController Union => Player.GetUnionController();

    public override void Dispose()
    {
        base.Dispose();
        _clock.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Lets time pass for the server and the client, and waits until both have reacted.</summary>
    protected void Advance(int seconds)
    {
        _clock.Advance(seconds);
        Host.RunFrame(seconds);
        Request("GroupAction.getWait");
        Host.Run(1.5f);
    }
}
