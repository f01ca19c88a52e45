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
        var (_, before) = await PlaythroughTests.PlayAndKill(WorldMapBot.LeaveStage, "--data", _folder, "--server",
            $"{Server.Address}");
        StopServer();
        _clock.Advance(12 * 3600);
        RestartServer();
        var (returned, moved) =
            await PlaythroughTests.PlayAndKill(WorldMapBot.ReturnStage, "--data", _folder, "--server",
            $"{Server.Address}");

        Assert.Equal((true, 0), ((int)before["out"]! > 0, (int)returned["out"]!));
        Assert.All(["wood", "prey"], gainKey =>
            Assert.True((int)returned[gainKey]! > (int)before[gainKey]!, $"{before} {returned}"));
        Assert.NotEqual((string?)returned["place"], (string?)moved["place"]);
    }
}
