namespace Movra.Game;

/// <summary>
/// Verifies battles for a server: fetches replays, simulates them without graphics and reports the results.
/// </summary>
public sealed class BattleServerMgr : XSmartBehaviour
{
    private const string FetchPath = "proxy.php?method=ClientAction2.getAttackData&num=";
    private const string ReportPath = "proxy.php?method=ClientAction2.setAttackList";

    private readonly Queue<JsonTree> m_waitingBattles = new();
    private JsonTree m_settings = JsonTree.Empty;
    private JsonTree battleResults = new();

    /// <summary>The battle that is being simulated, or null.</summary>
    private JsonTree? m_currentBattle;

    private double m_battleStart;
    private int m_verifiedCount;

    private string ServerUrl => m_settings.GetString("server_url");

    private bool IsDone => m_settings.GetInt("max_battle_times") is var max and > 0 && m_verifiedCount >= max;

    public void OnInit(JsonTree settings)
    {
        m_settings = settings;
        if (settings.GetFloat("unload_unuse_res_interval") is var interval and > 0)
            GlobalManager.defaultCacheClearInterval = interval;
        BattleMgr.instance.SetIsNoGraphics(true);
        StartRoutine(GetBattleDataLoop());
        Log.Info("Battle Server Mode Start ok");
    }

    /// <summary>Adds a line to the error log of the day.</summary>
    public void WriteLog(string errorCode, JsonTree? data)
    {
        var now = DeviceClock.UtcNow.ToLocalTime();
        var line = JsonTree.Create("error", errorCode, "data", data,
            "time", now.ToString("T", CultureInfo.InvariantCulture));
        try
        {
            File.AppendAllText(
                $"{m_settings.GetString("log_file_path")}battle_log_{now.Year}_{now.Month}_{now.Day}.log", $"{line}\n");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{errorCode} can't be logged: {e.Message}");
        }
    }

    protected override void OnRenderFrameUpdate()
    {
        if (m_currentBattle is not { } running)
        {
            // Waits while the previous battle is still loading, which is possible if it has exceeded its time limit.
            if (GlobalManager.instance.currentBattleState is not { isStartOK: false }
                && m_waitingBattles.TryDequeue(out var next))
                StartBattle(next);
        }
        // The limit doesn't apply to the close-up of the winners, after which the result is reported.
        else if (!GlobalManager.instance.isBattleEnd
            && Time.RealNow - m_battleStart > m_settings.GetFloat("battle_max_cost_time", 3))
        {
            WriteLog("battle_time_out", JsonTree.Create("battle_data", running));
            ReportResult(running, JsonTree.Create("error", "timeout"));
        }
    }

    private IEnumerator GetBattleDataLoop()
    {
        // Loads all models in advance, so that loading them doesn't use up the time limit of the first battle.
        foreach (var table in (string[])["hero", "monster"])
            foreach (var row in ConfigManager.GetConfig(table)?.Values.OfType<JsonTree>().ToList() ?? [])
                if (row.GetString("res_path") != "")
                    yield return this.StartStepRoutine<Template>(
                        ResourceManager.LoadAssetAsync<Template>(ObjectBuilder.GetModelPath(row)))
                        .routineHandle;
        while (!IsDone)
        {
            if (m_waitingBattles.Count == 0 && m_currentBattle is null)
            {
                var request = WebRequest.Get(ServerUrl + FetchPath + m_settings.GetInt("query_num"));
                yield return request.Send();
                EnqueueBattles(request);
            }
            yield return Wait.RealSeconds(m_settings.GetFloat("query_interval"));
        }
    }

    private void EnqueueBattles(WebRequest request)
    {
        if (!request.IsSuccess)
            Log.Warning("no battles to check: " + request.Error);
        else if (JsonTree.Parse(request.Text) is not { } reply)
            WriteLog("parse_data_error", JsonTree.Create("resData", request.Text));
        else
            foreach (var (key, battle) in reply.GetSubJsonTree("info.pk_data", JsonTree.Empty)!)
                m_waitingBattles.Enqueue(battle as JsonTree ?? JsonTree.Create("uni_key", key));
        LogDetail($"received data: {m_waitingBattles.Count}");
    }

    private void StartBattle(JsonTree battle)
    {
        if (BattleCodeVersionNo.StringToInt(battle.GetString("replay.ver")) != BattleCodeVersionNo.core_version
            || battle.GetSubJsonTree("replay.playerdata") is null)
        {
            ReportResult(battle,
                JsonTree.Create("error", "ver_not_match", "ver", BattleCodeVersionNo.core_version_string));
            return;
        }
        (m_currentBattle, m_battleStart) = (battle, Time.RealNow);
        BattleMgr.instance.SetIsNoGraphics(true);
        if (PlaybackMgr.instance.StartPlaybackBatteByPKData(battle, new XEventHandler(e => OnBattleOver(battle, e.ps))))
            return;
        WriteLog("start_battle_error", JsonTree.Create("battle_data", battle));
        ReportResult(battle, JsonTree.Create("error", "error"));
    }

    private void OnBattleOver(JsonTree battle, JsonTree result)
    {
        // Ignores a battle that has exceeded its time limit, because its result has already been reported.
        if (battle != m_currentBattle)
            return;
        m_verifiedCount++;
        var isWon = result.GetString("result") == "success";
        var state = GlobalManager.instance.currentBattleState!;
        LogDetail("battle finish:result" + result.GetString("result"));
        ReportResult(battle,
            !m_settings.GetBool("is_debug_mode") ? JsonTree.Create("error", isWon ? "ok" : "error") : JsonTree.Create(
                "error", "ok", "key", battle.GetString("uni_key"), "winner", isWon ? 1 : 2,
                "result", result.GetString("result"), "seed_count", result.GetInt("seed_count"),
                "battle_use_time", state.useBattleTimeF, "frame_count", state.tickCount,
                "cost_time", Time.RealNow - m_battleStart, "battleLog", state.GetBattleDebugInfo(),
                "loop_time", Time.RealNow, "playback_seq", result.GetSubJsonTree("playback_seq")));
    }

    private void ReportResult(JsonTree battle, JsonTree result)
    {
        battleResults.FastSetSubJsonTree(battle.GetString("uni_key"), result);
        m_currentBattle = null;
        if (m_waitingBattles.Count == 0)
            SendBattleResults();
    }

    private void SendBattleResults()
    {
        var report = JsonTree.Create("ver", BattleCodeVersionNo.core_version_string, "map", battleResults);
        LogDetail($"send battle result:{battleResults.Count}");
        battleResults = new JsonTree();
        new WebRequest(ServerUrl + ReportPath, HttpMethod.Post) { BodyEncoding = WebBodyEncoding.UrlEncoded }
            .AddField("list", report.ToString())
            .Send(post =>
            {
                LogDetail($"send battle result res:{post.Text} error:{post.Error}");
                if (IsDone)
                    GlobalManager.instance.Quit();
            });
        if (!IsDone)
            GlobalManager.instance.GotoState(BattleServerState.Name, JsonTree.Create("force", true));
    }

    private void LogDetail(string line)
    {
        if (m_settings.GetBool("is_log_detail"))
            Log.Info(line);
    }
}
