using System.Text.Json.Nodes;
using Movra.Engine.Tests.Drawing;
using Movra.Game.Tests.Core;
using Movra.Server;
using Xunit.Abstractions;

namespace Movra.Game.Tests.Tutorial;

/// <summary>The whole client from its start, with a real server.</summary>
public sealed class GuideFlowTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-guide-").FullName;
    private readonly ManualClock _clock = new();
    private readonly FaultPlan _faults = new();
    private readonly JsonObject _beginning = [];
    private readonly List<string> _errors = [];
    private readonly ITestOutputHelper _output;
    private readonly HostOptions _host;
    private readonly LoopbackServer _server;

    public GuideFlowTests(ITestOutputHelper output)
    {
        (_output, _host) = (output, new HostOptions { DataFolder = _folder });
        Log.Written += OnLog;
        _server = BeginWorld();
    }

    private static SceneObject Player => GlobalManager.main_actor!;

    private static PropController Store => Player.GetPropController();

    private static bool HasIsland => GlobalManager.main_actor != null && Store.GetInt("highAttack.pass") > 0;

    private static bool IsInCity => GlobalManager.instance.currentState is CtoCityState { isStartOK: true };

    public void Dispose()
    {
        Log.Written -= OnLog;
        _server.DisposeAsync().AsTask().Wait();
        _clock.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [WindowFact]
    public void Who_taps_only_where_he_is_pointed_gets_heroes_soldiers_a_won_level_and_an_army_on_the_map()
    {
        using var bot = new TutorialBot(_server, _clock, _host, hasWindow: true)
        {
            // The campaign goes on pointing at its next level.
            IsDoneWith = screen => screen == UILevel.Screen && HasWon(),
        };
        bot.PlayUntil(() => HasIsland);
        Assert.False(TaskController.isGuiding);
        bot.PlayUntil(() => Player.GetWorldController().marchInfoList.Count > 0);
        _output.WriteLine(string.Join("\n", bot.Taps));

        Assert.True(Player.GetHeroController().ownHerosCount >= 2);
        Assert.True(Store.GetInt("soldier_list.S1.sum") >= 20);
        Assert.True(HasWon());
        Assert.Empty(_errors);

        static bool HasWon() => Player.GetMainlineController().IsPassLevel(MainlineController.FirstLevel);
    }

    [Fact]
    public void The_guide_goes_on_after_a_kill_at_any_step_and_tells_its_story_once()
    {
        var (taps, cameBackToWork) = (new List<string>(), false);
        // A run ends with the first tap that none before has got to.
        for (var (run, isWon) = (0, false); !isWon; run++)
        {
            Assert.True(run < 20, string.Join("\n", taps));
            using var bot = new TutorialBot(_server, _clock, _host, hasWindow: false);
            bot.PlayUntil(() => GlobalManager.main_actor != null && IsInCity);
            if (Player.GetZubCityController().BuildOnUpgrade(EnumBuildName.Castle))
            {
                cameBackToWork = true;
                Assert.Equal(1, UIMgr.instance.GetUI("UIMainUI")!.Need("queue/widget").Transform.LocalScale.Y);
            }
            var before = bot.Taps.Count;
            bot.PlayUntil(() => HasIsland || bot.Taps.Count - before > run / 2);
            isWon = HasIsland;
            taps.AddRange(bot.Taps);
        }
        Assert.Single(taps, tap => tap == "HistoricalBackgroundUI/Next");
        Assert.True(cameBackToWork);
        Assert.Empty(_errors);
    }

    [Fact]
    public void Skipping_refusals_a_lost_answer_and_another_window_size_trap_nobody()
    {
        _faults.Http("BuildingAction.buildingUpgrade", new Fault.ErrorCode("msg_code_4"));
        _faults.Http("BuildingAction.freeBuild", new Fault.LostReply(), 5);
        _faults.Http("TaskAction.getTaskRewardH5", new Fault.ErrorCode("msg_code_4"));
        using var bot = new TutorialBot(_server, _clock, _host, hasWindow: false) { IsImpatient = true };
        bot.PlayUntil(() => UIMgr.instance.IsUIActive(UIScreenMask.Screen));
        bot.Host.Application.SetScreenSize(1400, 700);
        bot.PlayUntil(() => HasIsland, 150);

        Assert.DoesNotContain("GuideHeroDlgUI/ui", bot.Taps);
        Assert.False(UIMgr.instance.IsUIActive(UIScreenMask.Screen));
        Assert.Equal("RecordId_5", Told(bot));
    }

    [Theory]
    [InlineData(1, "", true)]
    [InlineData(2, "", false)]
    [InlineData(2, "RecordId_3", true)]
    [InlineData(3, "RecordId_2", false)]
    public void Who_has_come_further_by_himself_is_not_led(int castle, string record, bool isLed)
    {
        _beginning["maincity"] = JsonNode.Parse($$"""{"building_list": {"1": {"build_lv": {{castle}} } } }""");
        _beginning["client_data"] = new JsonObject { ["task"] = record };
        using var bot = new TutorialBot(_server, _clock, _host, hasWindow: false);
        bot.PlayUntil(() => GlobalManager.main_actor != null && IsInCity);
        bot.Look(3);
        Assert.Equal(isLed, TaskController.isGuiding);
    }

    [Fact]
    public void Lords_of_the_same_number_in_two_worlds_hear_the_story_and_are_led_on_from_where_each_is()
    {
        var other = BeginWorld();
        foreach (var (world, record, isNew) in new[] { (_server, 1, true), (other, 3, true), (_server, 2, false) })
        {
            using var bot = new TutorialBot(world, _clock, _host, hasWindow: false) { IsImpatient = true };
            bot.PlayUntil(() => GlobalManager.instance.guideMgr.closeID == $"RecordId_{record}"
                && bot.Taps.Contains("HistoricalBackgroundUI/Skip") == isNew);
        }
        other.DisposeAsync().AsTask().Wait();
    }

    private LoopbackServer BeginWorld() => Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
    {
        ContentFolder = Path.Combine(_host.ContentFolder, "..", "download"),
        Clock = _clock, Faults = _faults, InitialData = _beginning, HasNpcActivity = false,
    })).Result;

    /// <summary>The record that the server has kept.</summary>
    private static string Told(TutorialBot bot)
    {
        var run = GlobalManager.instance.StartStepRoutine<ReqResult>(
            GlobalManager.requestMgr.RequestAsync("IndexAction.run",
                new JsonTree()));
        while (!run.isOver)
            bot.Look(0.1f);
        return run.Value!.res.GetString("client_data.task");
    }

    private void OnLog(LogKind kind, string text)
    {
        if (kind >= LogKind.Error)
        {
            _errors.Add(text);
            _output.WriteLine(text);
        }
    }
}
