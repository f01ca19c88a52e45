/*
 * Runs WorldMapBot twice in a separate client process and compares the holdings it prints. Between
 * the runs the server is stopped, the clock moves on and the server starts again. Both runs share
 * the server's address and the data folder, so the second continues with the first one's player.
 */
using Movra.Engine.Tests.Drawing;
using Movra.Game.Tests.City;
using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.World;

/// <summary>
/// Plays on the world map in the real program, kills the program while armies are out, and continues half a day later.
/// </summary>
public sealed class WorldPlaythroughTests() : ServerTest(stage: "late")
{
    private readonly ManualClock _clock = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-world-").FullName;

    protected override bool HasNpcActivity => false;

    public override void Dispose()
    {
        Directory.Delete(_folder, recursive: true);
        base.Dispose();
        _clock.Dispose();
    }

    [WindowFact]
    public async Task Armies_sent_before_a_crash_are_home_with_their_loot()
    {
        var (_, beforeCrash) = await PlaythroughTests.PlayAndKill(
            WorldMapBot.LeaveScenario, "--data", _folder, "--server", $"{Server.Address}");
        StopServer();
        // The clock moves 43,200 seconds while the server is down, so the marches must be settled
        // after its restart.
        _clock.Advance(12 * 3600);
        RestartServer();
        var (afterReturn, afterMove) =
            await PlaythroughTests.PlayAndKill(WorldMapBot.ReturnScenario, "--data", _folder, "--server",
            $"{Server.Address}");

        // Soldiers were out at the end of the first run, and none may be out at the start of the
        // second.
        Assert.Equal((true, 0), ((int)beforeCrash["out"]! > 0, (int)afterReturn["out"]!));
        Assert.All(["wood", "prey"], key =>
            Assert.True((int)afterReturn[key]! > (int)beforeCrash[key]!, $"{beforeCrash} {afterReturn}"));
        Assert.NotEqual((string?)afterReturn["place"], (string?)afterMove["place"]);
    }
}
