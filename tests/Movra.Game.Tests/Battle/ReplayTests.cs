using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Movra.Engine.Tests.Drawing;

namespace Movra.Game.Tests.Battle;

/// <summary>Tests replays. Each is first converted to text and back, as when a server stores it.</summary>
public sealed class ReplayTests : BattleTest
{
    [Fact]
    public void A_replay_ends_exactly_like_its_battle()
    {
        var (report, healthAfterBattle) = (Fight(), GetSurvivorsHealth());
        Report = null;
        Assert.True(
            PlaybackMgr.instance.StartPlaybackBatteByPKData(CreateReplayData(report),
                new XEventHandler(e => Report = e.ps)));
        var replayReport = PlayToEnd(FrameSeconds);
        Assert.Equal(GetOutcome(report), GetOutcome(replayReport));
        Assert.Equal(healthAfterBattle, GetSurvivorsHealth());
        Assert.Empty(LoggedErrors);
    }

    [Fact]
    public void A_recorded_sequence_shows_each_unit_once_and_ends_like_the_battle()
    {
        CreatePlayer(new JsonTree());
        var report = Fight();
        var sequence = JsonTree.Parse(report.GetJson("playback_seq"))!;
        PlaybackMgr.instance.StartPlayback("playback", JsonTree.Create("playback_seq", sequence));
        RunUntil(() => Battle is { name: "playback", tickCount: > 2 });
        Assert.Equal(5, Battle.AllUnits().Count());
        RunUntil(() => Game.isBattleEnd);
        Assert.Equal(report.GetString("result") == "success", Battle.winner == Battle.aPlayer);
        var losers = Battle.winner == Battle.aPlayer ? Battle.bPlayerFormation! : Battle.aPlayerFormation!;
        Assert.All(losers, unit => Assert.True(unit.GetPropController().GetBool("view_obj_death")));
        Assert.Equal("", string.Concat(LoggedErrors));

        sequence.SetSubJsonTreeList("seq", sequence.GetSubJsonTreeList("seq")[..20]);
        Assert.False(PlaybackMgr.instance.StartPlayback("playback", JsonTree.Create("playback_seq", sequence)));
    }

    [Fact]
    public void A_replay_of_an_attack_that_the_player_failed_to_repel_ends_with_his_defeat()
    {
        const string Uid = "7";
        CreatePlayer(JsonTree.Create("lord", JsonTree.Create("uid", Uid)));
        var replay = CreateReplayData(Fight());
        Assert.Equal(1, replay.GetInt("replay.winner"));
        replay.SetString("replay.playerdata.2.uid", Uid);
        PlaybackMgr.instance.StartPlaybackBatteByPKData(replay, null);
        RunUntil(() => Battle is { name: "playback_general" } && Game.isBattleStart);
        PlaybackMgr.instance.SkipReplay();
        Assert.True(UIMgr.instance.IsUIActive(UILevelCombatFail.Screen));
    }

    [Fact]
    public void Forged_replays_are_refused_or_lose_the_forged_values()
    {
        var report = Fight();
        (string Path, object? Value)[] forgeries =
        [
            ("scene", "../../start"), ("t", 0), ("playerdata.2", null), ("playerdata.1.heros.H1.id", "nobody"),
            ("user_input.battle_scale.1", 1e-9f),
            ("playerdata.1.heros", CreateHeroes(Enumerable.Range(1, 10).Select(n => $"H{n}"))["heros"]),
            ("playerdata.1.heros.H1.quality", 9999), ("user_input.use_skill.1", new string('H', 200_000)),
            ("playerdata.1.heros.H1.lv", int.MaxValue), ("playerdata.2.heros.H3.skills.H3_5", int.MaxValue),
            ("playerdata.1.heros.H1.hero_pos", "x"), ("playerdata.1.heros.H1.hero_pos", CreateHeroes()),
            ("playerdata.1.heros.H1.military_lv", CreateHeroes()), ("playerdata.2.heros.H3.military.a.exp", "x"),
            ("t", "x"),
            ("user_input.auto_use_skill.1", "x"),
            ("combatStat.2.hero", CreateHeroes(Enumerable.Range(1, 99).Select(n => $"H{n}"))["heros"]),
        ];
        foreach (var (path, value) in forgeries)
        {
            var forged = CreateReplayData(report);
            forged.SetObject("replay." + path, value);
            Assert.False(PlaybackMgr.instance.StartPlaybackBatteByPKData(forged, null), path);
        }
        var outdated = CreateReplayData(report);
        outdated.SetString("replay.ver", "0.0.9");
        Assert.False(PlaybackMgr.instance.StartPlaybackBatteByPKData(outdated, null));
        var disguised = CreateReplayData(report);
        disguised.SetString("replay.playerdata.1.heros.H1.res_path", "UI/PacketUI");
        PlaybackMgr.instance.StartPlaybackBatteByPKData(disguised, new XEventHandler(static _ => { }));
        RunUntil(() => Battle is { name: "playback_general", isStartOK: true });
        Assert.Equal("models/figure/tank", Battle.GetHero("H1", "1")!.GetPropController().GetString("res_path"));
    }

    [Theory]
    [InlineData("""{"lv":999,"star":-1,"hero_pos":77}""")]
    [InlineData("""{"skills":{"../../x":1,"H2_5":999,"H1_3":-1},"military":{"a":{"id":"nothing"},"b":3}}""")]
    [InlineData("""{"guard_hero_effect":{"max_hp":-1e30,"max_rage":-1e9,"attack_speed":1e30},"skills":7}""")]
    public void A_replay_with_extreme_values_still_ends(string values)
    {
        var forged = CreateReplayData(Fight());
        forged.GetSubJsonTree("replay.playerdata.1.heros.H1")!.Merge(JsonTree.Parse(values)!);
        Report = null;
        Assert.True(PlaybackMgr.instance.StartPlaybackBatteByPKData(forged, new XEventHandler(e => Report = e.ps)));
        PlayToEnd();
    }

    [WindowFact]
    public async Task A_verifying_process_gets_the_same_result_for_a_boss_fight()
    {
        const string LevelId = "BR1_10";
        var level = MainlineController.GetLevelCfg(LevelId)!;
        var team = BattleHelper.InitMainlineAplayerPkData(new JsonTree(), LevelId,
            CreateHeroes("H1", "H2", "H21", "H4").GetSubJsonTree("heros")!);
        Game.StartBattle("mainline", JsonTree.Create("battle_context", BattleContext.CreateBattleContext(
            ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, team),
            ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, BattleHelper.InitLevelPkData(level, 1)),
            BattleContext.CampaignPk, level.GetString("map"), 120, new XEventHandler(e => Report = e.ps),
            randomSeed: 11)));
        var inputs = BattleMgr.instance.battleUserInputMgr;
        RunUntil(() => Battle.isStartOK && Battle.GetHero("H2", "1")!.GetActiveSkillController().IsCanUseActiveSkill());
        inputs.ManualUseSkill(Battle.tickCount, "H2");
        inputs.SetBattleTimeScale(Battle.tickCount + 10, GameValue.Time_Scale_2);
        inputs.SetAutoUseActiveSkill(Battle.tickCount + 20, true);
        var report = PlayToEnd(FrameSeconds);
        var battle = JsonTree.Create("uni_key", "boss", "pk_type", BattleContext.CampaignPk, "index", LevelId,
            "replay", report["replay"]);

        using var server = StartHttpServer(out var url);
        var folder = Directory.CreateTempSubdirectory("movra-verify-").FullName;
        var settings = Path.Combine(folder, "settings.json");
        File.WriteAllText(settings, JsonTree.Create(
            "server_url", url, "query_interval", 1e9f, "battle_max_cost_time", 1e9f, "is_debug_mode", true,
            "max_battle_times", 1).ToString());
        using var verifier = Process.Start(Path.Combine(AppContext.BaseDirectory, "movra"),
            ["--data", folder, "--verify", settings]);
        try
        {
            var battles = JsonTree.Create("info", JsonTree.Create("pk_data", JsonTree.Create("a", battle))).ToString();
            var postedResults = await Task.Run(() => ServeBattles(server, battles)).WaitAsync(TimeSpan.FromMinutes(3));
            var replayReport = JsonTree.Parse(postedResults)!.GetSubJsonTree("map.boss")!;
            Assert.Equal(GetOutcome(report), GetOutcome(replayReport));
            Assert.Equal(GetHealthChanges(JsonTree.Parse(report.GetJson("playback_seq"))!),
                GetHealthChanges(replayReport.GetSubJsonTree("playback_seq")!));
            await verifier.WaitForExitAsync().WaitAsync(TimeSpan.FromMinutes(1));
        }
        finally
        {
            verifier.Kill();
            Directory.Delete(folder, recursive: true);
        }

        static List<(int, float)> GetHealthChanges(JsonTree sequence) =>
        [
            .. sequence.GetSubJsonTreeList("seq").Select(PlaybackRecorder.Decode)
                .Where(record => record.GetString("record_type") is "dmg" or "heal")
                .Select(record => (record.GetInt("tick"), record.GetFloat("value"))),
        ];
    }

    [Fact]
    public void The_verifier_reports_a_result_for_each_battle_from_the_server()
    {
        var report = Fight();
        var (valid, outdated) = (CreateReplayData(report), CreateReplayData(report));
        (valid["uni_key"], outdated["uni_key"]) = ("good", "old");
        outdated.SetString("replay.ver", "0.0.8");
        using var server = StartHttpServer(out var url);
        string? postedResults = null;
        var serverThread =
            new Thread(() => postedResults = ServeBattles(server, JsonTree.Create("info", JsonTree.Create(
            "pk_data", JsonTree.Create("a", outdated, "b", valid, "junk", 1))).ToString())) { IsBackground = true };
        serverThread.Start();
        GlobalManager.root.AddComponent<BattleServerMgr>().OnInit(JsonTree.Create(
            "server_url", url, "query_num", 3, "query_interval", 1e9f, "battle_max_cost_time", 1e9f,
            "is_debug_mode", true));
        RunUntil(() => serverThread.Join(1));
        var results = JsonTree.Parse(postedResults)!.GetSubJsonTree("map")!;
        Assert.Equal(["ver_not_match", "ok", "ver_not_match"],
            results.GetKeys().Select(key => results.GetString(key + ".error")));
        Assert.Equal(GetOutcome(report), GetOutcome(results.GetSubJsonTree("good")!));
    }

    private static (string, int) GetOutcome(JsonTree battleReport) =>
        (battleReport.GetString("result"), battleReport.GetInt("seed_count"));

    private static JsonTree CreateReplayData(JsonTree report) =>
        JsonTree.Create("pk_type", BattleContext.ArenaPk, "replay", JsonTree.Parse(report.GetJson("replay")));

    private static HttpListener StartHttpServer(out string url)
    {
        using (var portFinder = new TcpListener(IPAddress.Loopback, 0))
        {
            portFinder.Start();
            url = $"http://{portFinder.LocalEndpoint}/";
        }
        var server = new HttpListener { Prefixes = { url } };
        server.Start();
        return server;
    }

    /// <summary>
    /// Acts as the server: answers one request with the battles, and returns the results that the client then posts.
    /// </summary>
    private static string ServeBattles(HttpListener server, string battles)
    {
        server.GetContext().Response.Close(Encoding.UTF8.GetBytes(battles), willBlock: true);
        var post = server.GetContext();
        var form = new StreamReader(post.Request.InputStream).ReadToEnd();
        post.Response.Close();
        return WebUtility.UrlDecode(form["list=".Length..]);
    }

    private JsonTree Fight()
    {
        LoadBattle(CreateHeroes("H1", "H2", "H21"), CreateHeroes("H3", "H6"));
        return PlayToEnd();
    }

    private List<float> GetSurvivorsHealth() =>
        [.. Battle.AllUnits().Where(unit => !unit.IsDead()).Select(unit => (float)unit.GetCombatController().GetHP())];
}
