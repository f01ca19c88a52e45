namespace Movra.Game;

/// <summary>
/// Starts replays. A battle is either simulated again from the player's actions, or shown from the recorded sequence of
/// visible actions.
/// </summary>
public sealed class PlaybackMgr
{
    private const string SimulationState = "playback_general";

    private SceneObject? m_aplayer, m_bplayer;
    private JsonTree? m_pkData;
    private JsonTree? m_viewPlaybackData;
    private string m_viewPlaybackType = "";

    /// <summary>The result of the battle that is being replayed, known from the start.</summary>
    private (bool IsWon, JsonTree? Stat) m_result;

    public static PlaybackMgr instance => GameHost.Current.GetService<PlaybackMgr>();

    private static GlobalManager Game => GlobalManager.instance;

    /// <summary>
    /// Shows the victory or defeat screen after a replay. Side A is the attacker, so the result is reversed for a player
    /// who was attacked.
    /// </summary>
    public static void ShowResult(bool hasSideAWon, JsonTree ps)
    {
        var wasAttacked = instance.m_bplayer!.GetPropController().GetString("uid")
            == GlobalManager.main_actor!.GetMainActorController().uid;
        if (hasSideAWon != wasAttacked)
            UILevelCombatSuccess.ShowUI(ps);
        else
            UILevelCombatFail.Show(ps);
    }

    /// <param name="pkData">Contains "pk_type" and "replay", and for the campaign the level as "index" or
    /// "level_id".</param>
    /// <returns>False if the replay is missing, outdated or invalid. In that case the player sees a message.</returns>
    public bool StartPlaybackBatteByPKData(JsonTree pkData, XEventHandler? onBattleOver) =>
        StartPlaybackBatteByPKData(SimulationState, pkData, onBattleOver);

    public bool StartPlaybackBatteByPKData(string state, JsonTree pkData, XEventHandler? onBattleOver) =>
        pkData.GetSubJsonTree("replay") is not { } replay ? ShowMessageAndFail("s_has_not_playback_seq")
        : IsOutdated(replay) ? ShowMessageAndFail("s_playback_outdated")
        : ReplayValidator.Passes(() => Simulate(state, pkData, replay, onBattleOver))
        || ShowMessageAndFail(ReplayValidator.BrokenMessage);

    /// <summary>
    /// Shows the recorded statistics of a battle that can't be simulated any more: the damage that each unit dealt and
    /// took, and its healing.
    /// </summary>
    public static void ShowStatistics(JsonTree replay)
    {
        if (ReplayValidator.Passes(() => ReplayValidator.IsValid(replay))
            && replay.GetSubJsonTree("combatStat") is { } stat)
            UICombatStat.ShowUI(stat);
    }

    /// <summary>Plays the recorded sequence "playback_seq" of a report.</summary>
    public bool StartPlayback(string type, JsonTree report) =>
        report.GetSubJsonTree("playback_seq") is not { } sequence ? ShowMessageAndFail("s_has_not_playback_seq")
        : ReplayValidator.Passes(() => PlaySequence(type, report, sequence))
        || ShowMessageAndFail(ReplayValidator.BrokenMessage);

    /// <summary>Replays the battle that the player has just fought or watched.</summary>
    public bool WatchAgain() => Game.currentState?.name switch
    {
        SimulationState => PlaybackBattleAgain(),
        "playback" => PlaybackAgain(),
        "mainline" => PlaybackCurrentBattle(BattleContext.CampaignPk),
        "arena" => PlaybackCurrentBattle(BattleContext.ArenaPk),
        _ => false,
    };

    public bool PlaybackCurrentBattle(int pkType)
    {
        if (!Game.isBattleEnd)
            return PlaybackBattleAgain();
        var replay = Game.playbackRecorder.GetPlaybackBattleData();
        replay.SetSubJsonTree("combatStat", CombatStatMgr.instance.GetCombatStat());
        replay.SetInt("winner", Game.currentBattleState!.winner == Game.currentBattleState.aPlayer ? 1 : 2);
        var level = MainlineBattleMgr.instance.levelInfo.GetString("level_id");
        return StartPlaybackBatteByPKData(
            JsonTree.Create("pk_type", pkType, "replay", replay, "level_id", level), null);
    }

    public bool PlaybackBattleAgain() => StartPlaybackBatteByPKData(m_pkData ?? JsonTree.Empty, null);

    public bool PlaybackAgain() => StartPlayback(m_viewPlaybackType, m_viewPlaybackData ?? JsonTree.Empty);

    public void SkipReplay()
    {
        if (!Game.isBattleStart)
            return;
        Game.currentBattleState!.Pause();
        ShowResult(m_result.IsWon, JsonTree.Create("combatStat", m_result.Stat));
    }

    public void ClearResource()
    {
        EngineObject.Destroy(m_aplayer);
        EngineObject.Destroy(m_bplayer);
    }

    private static void OnPlaybackOver(XEvent e) => ShowResult(e.ps.GetString("result") == "success", new JsonTree());

    /// <summary>
    /// Whether a replay was recorded with older rules. With the current rules the other side might win.
    /// </summary>
    private static bool IsOutdated(JsonTree replay) => replay.GetString("ver") is { Length: > 0 } version
        && BattleCodeVersionNo.StringToInt(version) < BattleCodeVersionNo.core_version;

    private static bool ShowMessageAndFail(string reason)
    {
        UIMgr.instance.ShowMessage(reason);
        return false;
    }

    private bool Simulate(string state, JsonTree pkData, JsonTree replay, XEventHandler? onBattleOver)
    {
        var pkType = pkData.GetInt("pk_type");
        var scene = replay.GetString("scene");
        var (a, b) = (ReplayValidator.SanitizeSide(replay.GetSubJsonTree("playerdata.1")),
            ReplayValidator.SanitizeSide(replay.GetSubJsonTree("playerdata.2")));
        if (a is null || b is null || !ReplayValidator.IsValid(replay))
            return false;
        if (pkType == BattleContext.CampaignPk)
        {
            var levelID = pkData.GetString("index") is { Length: > 0 } index ? index : pkData.GetString("level_id");
            if (MainlineController.GetLevelCfg(levelID) is not { } level)
                return false;
            b = BattleHelper.InitLevelPkData(level, a.GetInt("lv"));
            scene = level.GetString("map");
            a = BattleHelper.InitMainlineAplayerPkData(a, levelID, a.GetSubJsonTree("heros")!);
        }
        m_pkData = pkData;
        m_result = (replay.GetInt("winner") == 1, replay.GetSubJsonTree("combatStat"));
        CreateSides(a, b);
        Game.StartBattle(state, JsonTree.Create("battle_context", BattleContext.CreateBattleContext(
            m_aplayer!, m_bplayer, pkType, scene, replay.GetInt("t"), onBattleOver ?? new XEventHandler(OnPlaybackOver),
            randomSeed: replay.GetUint("seed", 0), bgmName: null,
            userInput: replay.GetSubJsonTree("user_input") ?? new JsonTree(),
            saveFormation: replay.GetString("a_formation") is { Length: > 0 } slots ? slots.Split(',') : null)));
        return true;
    }

    private bool PlaySequence(string type, JsonTree report, JsonTree sequence)
    {
        var (a, b) = (ReplayValidator.SanitizeSide(sequence.GetSubJsonTree("1")),
            ReplayValidator.SanitizeSide(sequence.GetSubJsonTree("2")));
        if (a is null || b is null || ReplayValidator.GetWinnerIfValid(sequence) is not { } winner)
            return false;
        m_viewPlaybackType = type;
        m_viewPlaybackData = report;
        m_result = (winner == "1", sequence.GetSubJsonTree("stat"));
        CreateSides(a, b);
        Game.StartBattle(type,
            JsonTree.Create("playback_seq", sequence, "battle_context", BattleContext.CreateBattleContext(
                m_aplayer!, m_bplayer, BattleContext.ArenaPk, sequence.GetString("scene"), sequence.GetInt("t"),
                new XEventHandler(OnPlaybackOver), randomSeed: sequence.GetUint("seed", 0), bgmName: null)));
        return true;
    }

    private void CreateSides(JsonTree a, JsonTree b)
    {
        ClearResource();
        m_aplayer = ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, a);
        m_bplayer = ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, b);
    }
}
