namespace Movra.Game;

/// <summary>
/// Runs one battle with random heroes after another, and can have their records checked by a verification service.
/// </summary>
public class CombatTestManager : XSmartBehaviour
{
    private const int ManyBattles = 100_000;
    private const int TeamSize = 5;
    private const int FrameRate = 300;
    private const string ArenaFile = "arenaBattleData.txt";

    private List<string> m_levelIds = [];
    private int m_currentLevelIDIndex;

    /// <summary>The number of battles that follow the current one.</summary>
    private int m_battleTimes;

    /// <summary>The frame rate before the test run, or null if no run is in progress.</summary>
    private int? m_originalFrameRate;

    public bool isRunning => m_originalFrameRate is not null;

    private static ApplicationState Application => GameHost.Current.Application;

    private string LevelID => m_levelIds[m_currentLevelIDIndex % m_levelIds.Count];

    public static List<string> GetAllLevelIDs() => ConfigManager.GetConfig("barrier")?.GetKeys() ?? [];

    public static JsonTree GetRandomHeros(int count)
    {
        var ids = ConfigManager.Table("hero").GetKeys();
        GlobalManager.random.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(ids));
        var heroes = new JsonTree();
        foreach (var id in ids.Take(count))
        {
            var skills = new JsonTree();
            for (var skillSlot = 1; skillSlot <= 5; skillSlot++)
                skills[ConfigManager.Row("hero", id).GetString("sk" + skillSlot)] =
                    GlobalManager.GetRandomRangeInt(1, 12);
            heroes[id] = JsonTree.Create(
                "id", id, "lv", GlobalManager.GetRandomRangeInt(1, 240), "quality", 3, "exp", 0, "star", 2,
                "military_lv", 1, "skills", skills,
                "guard_hero_effect", GlobalManager.GetRandomRangeInt(1, 100) <= 50 ? null
                    : JsonTree.Create("attack", 10000, "physical_defense", 6000, "magical_defense", 600,
                        "max_hp", 10000));
        }
        return heroes;
    }

    public void AutoTestArena() => AutoTestArenaCombat(ManyBattles);

    /// <param name="n">How many battles follow this one.</param>
    public void AutoTestArenaCombat(int n) =>
        StartBattle(n, CreatePkData(BattleContext.ArenaPk, TeamSize), OnArenaBattleOver);

    public void AutoTestMainline() => StartCampaign(179, ManyBattles, OnMainlineBattleOver);

    public void AutoTestCombat(int num) => StartCampaign(0, num, OnMainlineBattleOver2);

    public void AutoTestMainlineCombat(int n, CsCallbackFunc onBattleOver)
    {
        var data = CreatePkData(BattleContext.CampaignPk, Math.Min(TeamSize, 2 + m_currentLevelIDIndex / 20));
        data.SetString("level_id", LevelID);
        StartBattle(n, data, onBattleOver);
    }

    /// <summary>Replays a battle and then shows its result screen.</summary>
    public void GSStartPlaybackBattle(JsonTree data) =>
        PlaybackMgr.instance.StartPlaybackBatteByPKData(data, new XEventHandler(
            static e => PlaybackMgr.ShowResult(e.ps.GetString("result") == "success", new JsonTree())));

    /// <summary>Replays the battle in the test file. Then saves the record and the log of the replay.</summary>
    public void TestCheckAreanBattle() => PlaybackMgr.instance.StartPlaybackBatteByPKData(
        JsonTree.Parse(File.ReadAllText(DebugSettings.GetTestFilePath(ArenaFile))) ?? new JsonTree(),
        new XEventHandler(OnBattleOver));

    /// <summary>
    /// Does the same as <see cref="TestCheckAreanBattle"/>, because the file itself specifies the kind of battle.
    /// </summary>
    public void TestCheckMainlineBattle() => TestCheckAreanBattle();

    /// <summary>Ends the test run if the developer has left the battle.</summary>
    protected override void SmartUpdate()
    {
        if (GlobalManager.instance.currentState?.name != "test_combat")
            EndRun();
    }

    /// <summary>
    /// Creates the data of a battle. In a campaign battle, the second side and the scene are later replaced by those of
    /// the campaign stage.
    /// </summary>
    private static JsonTree CreatePkData(int type, int heroCount)
    {
        var sides =
            JsonTree.Create("1", CreateSide("Left", 1, 100, heroCount), "2", CreateSide("Right", 2, 26, TeamSize));
        var inputs = JsonTree.Create(
            "auto_use_skill", new JsonTree(), "use_skill", new JsonTree(),
            "battle_scale", JsonTree.Create("2", GameValue.Time_Scale_3));
        return JsonTree.Create("pk_type", type, "replay", JsonTree.Create(
            "user_input", inputs, "a_formation", "", "playerdata", sides, "t", 180, "scene", "jingjichang"));

        static JsonTree CreateSide(string name, int number, int level, int teamSize) => JsonTree.Create(
            "heros", GetRandomHeros(teamSize), "name", name, "head", "1001", "uid", $"{number}", "lv", level,
            "isnpc", number == 2);
    }

    private static void OnBattleOver(XEvent e)
    {
        var time = DeviceClock.Now.ToString("yyyy-MM-dd_hh-mm-ss", CultureInfo.InvariantCulture);
        DebugSettings.Save("playback_seq_client_" + time, $"{e.ps.GetSubJsonTree("playback_seq")}");
        if (GlobalManager.instance.currentBattleState!.GetBattleDebugInfo() is { Length: > 0 } log)
            DebugSettings.Save("battle_log_client_" + time, log);
    }

    private void StartCampaign(int firstLevelIndex, int followingBattles, CsCallbackFunc onFirstOver)
    {
        m_levelIds = GetAllLevelIDs();
        m_currentLevelIDIndex = firstLevelIndex;
        if (m_levelIds.Count > 0)
            AutoTestMainlineCombat(followingBattles, onFirstOver);
    }

    private void StartBattle(int followingBattles, JsonTree data, CsCallbackFunc onOver)
    {
        m_battleTimes = followingBattles;
        m_originalFrameRate ??= Application.TargetFrameRate;
        if (!PlaybackMgr.instance.StartPlaybackBatteByPKData("test_combat", data, new XEventHandler(onOver)))
        {
            EndRun();
            return;
        }
        Application.TargetFrameRate = FrameRate;
        StartSmartUpdate();
    }

    private void OnArenaBattleOver(XEvent e) =>
        VerifyBattle(e.ps, BattleContext.ArenaPk, null, () => AutoTestArenaCombat(m_battleTimes - 1));

    private void OnMainlineBattleOver(XEvent e) => VerifyBattle(e.ps, BattleContext.CampaignPk, LevelID, NextLevel);

    private void OnMainlineBattleOver2(XEvent e) => ContinueRun(NextLevel);

    private void NextLevel()
    {
        m_currentLevelIDIndex++;
        AutoTestMainlineCombat(m_battleTimes - 1, OnMainlineBattleOver);
    }

    /// <summary>
    /// Sends the record of a battle to the verification service, then continues the test run. Skips the check if no
    /// service is set.
    /// </summary>
    private void VerifyBattle(JsonTree report, int type, string? levelId, Action startNext)
    {
        if (DebugSettings.Get("battle_verify_url") is not { Length: > 0 } url)
        {
            ContinueRun(startNext);
            return;
        }
        var record = JsonTree.Create(
            "replay", report["replay"], "playback_seq", report["playback_seq"],
            "winner", report.GetString("result") == "success" ? 1 : 2,
            "battleLog", GlobalManager.instance.currentBattleState!.GetBattleDebugInfo(), "pk_type", type,
            "level_id", levelId);
        GlobalManager.instance.http.Post(url + "/battleverify/setpk", record.ToString(), (_, _, status, text) =>
        {
            if (status == "ok" && JsonTree.Parse(text!)?.GetString("error") is var resultCode)
            {
                if (resultCode == "ok")
                    Log.Info("check ok");
                else
                    Log.Error(resultCode ?? "the reply isn't JSON");
            }
            ContinueRun(startNext);
        }, new() { ["Content-Type"] = "application/json" });
    }

    // Starts the next battle one frame later, because the end of the current one may still be in progress.
    private void ContinueRun(Action startNext) => NextFrame(_ =>
    {
        if (isRunning && m_battleTimes > 0)
            startNext();
        else
            EndRun();
    });

    private void EndRun()
    {
        StopSmartUpdate();
        if (m_originalFrameRate is not { } frameRate)
            return;
        Application.TargetFrameRate = frameRate;
        Time.Scale = 1;
        m_originalFrameRate = null;
    }
}
