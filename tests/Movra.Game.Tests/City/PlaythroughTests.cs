/*
 * Runs the client as a child process and compares the player states that it prints as JSON.
 * PlayAndKill starts a scenario, collects the output up to the end mark, kills the process and
 * returns the states behind the start and end marks. The runs of one test share a data folder, so
 * each continues from what the previous one had saved, and their order matters.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Movra.Engine.Tests.Drawing;

namespace Movra.Game.Tests.City;

/// <summary>
/// Tests the client program with a bot that plays as a new player. The program is killed and started again on the way.
/// If MOVRA_PICTURES names a folder, a screenshot is saved there before each tap.
/// </summary>
public sealed class PlaythroughTests : GameTest
{
    /// <summary>
    /// xUnit creates a new instance for each test, so each test starts with an empty folder and
    /// thus a new player.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-road-").FullName;

    public override void Dispose()
    {
        Directory.Delete(_folder, recursive: true);
        base.Dispose();
    }

    [WindowFact]
    public async Task Castle_reaches_level_3_although_the_program_is_killed_during_the_upgrade()
    {
        // The cost of castle level 3 is included although the castle is still at level 2 at the
        // first kill, because an upgrade is paid for when it starts. The stone earned from task
        // GD_1 is taken off.
        var stoneCost = GetStoneCost("B1", 2) + GetStoneCost("B2", 2) + GetStoneCost("B1", 3)
            - ConfigManager.Row("task_growth", "GD_1").GetInt("res.S");

        var (initial, upgrading) = await PlayAndKill("begin", "--data", _folder);
        Assert.Equal((2, 2), ((int)upgrading["castle"]!, (int)upgrading["wall"]!));
        Assert.NotEqual(0, (int)upgrading["end"]!);
        Assert.Equal((int)initial["goods"]!["S"]! - stoneCost, (int)upgrading["goods"]!["S"]!);

        var (resumed, upgraded) = await PlayAndKill("finish", "--data", _folder);
        // The whole state is compared, so the restart may neither lose progress nor add any.
        AssertSame(upgrading, resumed);
        Assert.Equal((3, 0), ((int)upgraded["castle"]!, (int)upgraded["end"]!));
        Assert.Equal((int)resumed["goods"]!["W"]! + 1000, (int)upgraded["goods"]!["W"]!);
        Assert.True(CountItems(upgraded) <= CountItems(resumed) - 2, "a speed-up and wood are gone from the bag");

        AssertSame(upgraded, (await PlayAndKill("look", "--data", _folder)).AtStart);

        static int GetStoneCost(string type, int level) =>
            ZubCityController.GetBuildingCfg(type, level)!.GetInt("need_res.S");
        static int CountItems(JsonNode playerState) => playerState["bag"]!.AsObject().Sum(item => (int)item.Value!);
        static void AssertSame(JsonNode expected, JsonNode actual) =>
            Assert.True(JsonNode.DeepEquals(expected, actual), $"expected {expected}\nbut found {actual}");
    }

    [WindowFact]
    public async Task Purchased_diamonds_arrive_although_the_program_is_killed_during_the_payment()
    {
        var (beforePurchase, _) = await PlayAndKill("buy", "--data", _folder);
        var (_, afterPurchase) = await PlayAndKill("collect", "--data", _folder);
        var pack = ConfigManager.Row("payment_pc_h5", "201");
        // Exact equality also rules out that the payment is credited twice, once in each run.
        Assert.Equal((int)beforePurchase["goods"]!["D"]! + pack.GetInt("diamond") + pack.GetInt("usual_giving_diamond"),
            (int)afterPurchase["goods"]!["D"]!);
    }

    /// <summary>
    /// Lets the bot play a scenario, and kills the program at its end. Returns the player's state when the city opened
    /// and right before the program was killed.
    /// </summary>
    internal static async Task<(JsonNode AtStart, JsonNode AtEnd)> PlayAndKill(string scenario,
        params string[] arguments)
    {
        using var program = Process.Start(Bot.CreateStartInfo(scenario, arguments))!;
        // Read alongside the standard output, because a full error pipe would block the program
        // and the loop below would wait in vain.
        var errors = program.StandardError.ReadToEndAsync();
        var lines = new List<string>();
        // After six minutes the program is killed. That closes its output, so the loop ends as it
        // does after the end mark, and ReadState then fails with the last "road" line as a hint.
        using (var timeout = new CancellationTokenSource(TimeSpan.FromMinutes(6)))
        using (timeout.Token.Register(program.Kill))
        {
            while (await program.StandardOutput.ReadLineAsync() is { } line)
            {
                lines.Add(line);
                if (line.StartsWith(Bot.EndMark, StringComparison.Ordinal))
                    program.Kill();
            }
        }
        await program.WaitForExitAsync();
        Bot.AssertNoErrors(await errors + string.Join("\n", lines));
        return (ReadState(Bot.StartMark), ReadState(Bot.EndMark));

        JsonNode ReadState(string prefix)
        {
            var line = lines.Find(line => line.StartsWith(prefix, StringComparison.Ordinal));
            Assert.True(line != null,
                $"{scenario} got no further than: {lines.FindLast(line => line.StartsWith("road", StringComparison.Ordinal))}");
            return JsonNode.Parse(line[prefix.Length..])!;
        }
    }
}
