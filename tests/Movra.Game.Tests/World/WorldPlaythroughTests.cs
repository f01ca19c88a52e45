using Movra.Engine.Tests.Drawing;
using Movra.Game.Tests.City;
using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.World;

/// <summary>A day on the world map in the real program, which is killed while the armies are out.</summary>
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
    public async Task Gatherers_hunters_scouts_and_attackers_are_found_home_with_their_loot()
    {
        var (_, left) = await PlaythroughTests.PlayAndKill(WorldMapBot.Leave, "--data", _folder, "--server",
            $"{Server.Address}");
        StopServer();
        _clock.Advance(12 * 3600);
        RestartServer();
        var (found, moved) = await PlaythroughTests.PlayAndKill(WorldMapBot.Return, "--data", _folder, "--server",
            $"{Server.Address}");

        Assert.Equal((true, 0), ((int)left["out"]! > 0, (int)found["out"]!));
        Assert.All(["wood", "prey"], gain => Assert.True((int)found[gain]! > (int)left[gain]!, $"{left} {found}"));
        Assert.NotEqual((string?)found["place"], (string?)moved["place"]);
    }
}
