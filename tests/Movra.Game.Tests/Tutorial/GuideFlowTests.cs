using System.Text.Json.Nodes;
using Movra.Engine.Tests.Drawing;
using Movra.Game.Tests.Core;
using Movra.Server;
using Xunit.Abstractions;

namespace Movra.Game.Tests.Tutorial;

/// <summary>Tests the tutorial: a bot plays it in the real client with a real server.</summary>
public sealed class GuideFlowTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-guide-").FullName;
    private readonly ManualClock _clock = new();
    private readonly FaultPlan _faults = new();
    private readonly JsonObject _initialData = [];
    private readonly List<string> _errors = [];
    private readonly ITestOutputHelper _output;
    private readonly HostOptions _hostOptions;
    private readonly LoopbackServer _server;

    public GuideFlowTests(ITestOutputHelper output)
    {
        (_output, _hostOptions) = (output, new HostOptions { DataFolder = _folder });
        Log.Written += OnLog;
        _server = StartServer();
    }

    private static SceneObject Player => GlobalManager.main_actor!;

    private static PropController Store => Player.GetPropController();

    private static bool HasWonIsland => GlobalManager.main_actor != null && Store.GetInt("highAttack.pass") > 0;

    private static bool IsInCity => GlobalManager.instance.currentState is CtoCityState { isStartOK: true };

    public void Dispose()
    {
        Log.Written -= OnLog;
        _server.DisposeAsync().AsTask().Wait();
        _clock.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [WindowFact]
    public void Following_the_arrows_brings_heroes_soldiers_a_won_level_and_an_army_on_the_map()
    {
        using var bot = new TutorialBot(_server, _clock, _hostOptions, hasWindow: true)
        {
            // Leaves the campaign after the first victory. Otherwise the bot would follow the arrow to the next level.
            ShouldLeave = screen => screen == UILevel.Screen && HasWon(),
        };
        bot.PlayUntil(() => HasWonIsland);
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
    public void The_tutorial_resumes_after_the_client_was_closed_at_any_step_and_shows_its_story_once()
    {
        var (taps, hasResumedDuringConstruction) = (new List<string>(), false);
        // Closes the client after a few taps and starts it again. Later runs last for more taps.
        for (var (run, isWon) = (0, false); !isWon; run++)
        {
            Assert.True(run < 20, string.Join("\n", taps));
            using var bot = new TutorialBot(_server, _clock, _hostOptions, hasWindow: false);
            bot.PlayUntil(() => GlobalManager.main_actor != null && IsInCity);
            if (Player.GetZubCityController().BuildOnUpgrade(EnumBuildName.Castle))
            {
                hasResumedDuringConstruction = true;
                Assert.Equal(1, UIMgr.instance.GetUI("UIMainUI")!.Need("queue/widget").Transform.LocalScale.Y);
            }
            var tapCountBefore = bot.Taps.Count;
            bot.PlayUntil(() => HasWonIsland || bot.Taps.Count - tapCountBefore > run / 2);
            isWon = HasWonIsland;
            taps.AddRange(bot.Taps);
        }
        Assert.Single(taps, tap => tap == "HistoricalBackgroundUI/Next");
        Assert.True(hasResumedDuringConstruction);
        Assert.Empty(_errors);
    }

    [Fact]
    public void A_skipped_story_refusals_lost_replies_and_resizing_do_not_block_the_tutorial()
    {
        _faults.AddHttpFault("BuildingAction.buildingUpgrade", new Fault.ErrorCode("msg_code_4"));
        _faults.AddHttpFault("BuildingAction.freeBuild", new Fault.LostReply(), 5);
        _faults.AddHttpFault("TaskAction.getTaskRewardH5", new Fault.ErrorCode("msg_code_4"));
        using var bot = new TutorialBot(_server, _clock, _hostOptions, hasWindow: false) { SkipsStory = true };
        bot.PlayUntil(() => UIMgr.instance.IsUIActive(UIScreenMask.Screen));
        bot.Host.Application.SetScreenSize(1400, 700);
        bot.PlayUntil(() => HasWonIsland, 150);

        Assert.DoesNotContain("GuideHeroDlgUI/ui", bot.Taps);
        Assert.False(UIMgr.instance.IsUIActive(UIScreenMask.Screen));
        Assert.Equal("RecordId_5", FetchSavedRecord(bot));
    }

    [Theory]
    [InlineData(1, "", true)]
    [InlineData(2, "", false)]
    [InlineData(2, "RecordId_3", true)]
    [InlineData(3, "RecordId_2", false)]
    public void The_tutorial_starts_only_for_players_who_still_need_it(int castleLevel, string record, bool isGuided)
    {
        _initialData["maincity"] = JsonNode.Parse($$"""{"building_list": {"1": {"build_lv": {{castleLevel}} } } }""");
        _initialData["client_data"] = new JsonObject { ["task"] = record };
        using var bot = new TutorialBot(_server, _clock, _hostOptions, hasWindow: false);
        bot.PlayUntil(() => GlobalManager.main_actor != null && IsInCity);
        bot.Run(3);
        Assert.Equal(isGuided, TaskController.isGuiding);
    }

    [Fact]
    public void Players_with_the_same_id_on_two_servers_have_their_own_tutorial_progress()
    {
        var otherServer = StartServer();
        foreach (var (server, record, isNew) in new[] { (_server, 1, true), (otherServer, 3, true),
            (_server, 2, false) })
        {
            using var bot = new TutorialBot(server, _clock, _hostOptions, hasWindow: false) { SkipsStory = true };
            bot.PlayUntil(() => GlobalManager.instance.guideMgr.closeID == $"RecordId_{record}"
                && bot.Taps.Contains("HistoricalBackgroundUI/Skip") == isNew);
        }
        otherServer.DisposeAsync().AsTask().Wait();
    }

    private LoopbackServer StartServer() => Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
    {
        ContentFolder = Path.Combine(_hostOptions.ContentFolder, "..", "download"),
        Clock = _clock, Faults = _faults, InitialData = _initialData, HasNpcActivity = false,
    })).Result;

    /// <summary>Returns the tutorial progress that the server has saved.</summary>
    private static string FetchSavedRecord(TutorialBot bot)
    {
        var request = GlobalManager.instance.StartStepRoutine<ReqResult>(
            GlobalManager.requestMgr.RequestAsync("IndexAction.run",
                new JsonTree()));
        while (!request.isOver)
            bot.Run(0.1f);
        return request.Value!.res.GetString("client_data.task");
    }

    private void OnLog(LogSeverity severity, string text)
    {
        if (severity >= LogSeverity.Error)
        {
            _errors.Add(text);
            _output.WriteLine(text);
        }
    }
}
