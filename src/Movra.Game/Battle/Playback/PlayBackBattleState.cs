/*
 * Start hands the recorded sequence to the playback runner and loads the scene. StartLoad then
 * creates both parties and puts them into formation, and LateStart, run by OnSceneReady, opens the
 * battle. From then on, each rendered frame lets the runner carry out actions until Finish reports
 * the winner. The flag startOK and the battle state keep the runner idle before LateStart has got
 * that far.
 */
namespace Movra.Game;

/// <summary>
/// Replays a battle from the recorded sequence of visible actions. The combat rules aren't run, and the battle ends
/// with the last action of the sequence.
/// </summary>
public class PlayBackBattleState(string name, XSmartBehaviour owner) : SceneBattleState(name, owner)
{
    public override bool isNeedRecord => false;

    protected override bool IsOnlyWatched => true;

    public override bool IsPlayBackState() => true;

    public override bool SwitchTeamAutoUseActiveSkill() => true;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        Game.playbackRunner.Init(cfg.GetSubJsonTree("playback_seq"));
        LoadingMgr.instance.LoadScene(context!.sceneName, this, OnSceneReady, JsonTree.Create("no_cache", true));
    }

    public override IEnumerator StartLoad(string name, JsonTree ps)
    {
        m_progress = 0;
        if (Game.FindObject(MP_SPAWN_POINT) is not { } start)
        {
            GlobalManager.LogError("playback fail to find hero spawn point ");
            yield break;
        }
        GridManager.instance.Reset(start);
        ObstacleManager.Init();
        // The parties load one after the other and share the progress: the first fills 0 to
        // m_perA, the second continues from there by m_perB.
        yield return m_owner.StartRoutine(InitParty(aPlayer!, "1", start, 0, m_perA));
        yield return m_owner.StartRoutine(InitParty(bPlayer!, "2", Game.FindObject(OPP_SPAWN_POINT), m_perA, m_perB));
    }

    public override void LateStart()
    {
        BatteryMgr.instance.OnBattleStart();
        SetBattleCamera();
        Game.globalProperties.SetBool("show_grid", true);
        Game.PlayBackGroundMusic(context!.bgmName);
        InitBattleTime();
        // Clears the player's actions from the previous battle, which would otherwise be carried out again.
        BattleMgr.instance.battleUserInputMgr.Init(null);
        // Opens the gate in OnRenderFrameUpdate, so it comes after the camera, battle time and
        // user input are set up.
        startOK = true;
        battleState = BATTLE_STATE.START;
        Resume();
        Game.eventService.FireEvent("battle_start", JsonTree.Empty);
        UIMgr.instance.ShowUI(CombatScreen, state_ps);
    }

    public override void OnRenderFrameUpdate()
    {
        // An action that throws ends the replay instead of throwing again in every frame. The base
        // update still runs afterwards.
        try
        {
            if (startOK && battleState == BATTLE_STATE.START && !IsPause())
                Game.playbackRunner.DoAction();
        }
        catch (Exception e)
        {
            ForceLeaveBattlefield();
            Abort(e);
        }
        base.OnRenderFrameUpdate();
    }

    /// <summary>Ends the replay and shows the result. Called when the sequence reaches its last action.</summary>
    public void Finish(SceneObject winner)
    {
        // The loser is derived from the winner: any winner other than aPlayer makes aPlayer the
        // loser.
        MarkGameOver(winner, winner == aPlayer ? bPlayer : aPlayer);
        base.OnBattleOver(winner, winner == aPlayer ? bPlayer : aPlayer);
        Log.Info("playback finish:result" + (winner == aPlayer ? "success" : "fail"));
        PlaybackMgr.ShowResult(winner == aPlayer,
            JsonTree.Create("combatStat", state_ps?.GetSubJsonTree("playback_seq.stat")));
    }

    private IEnumerator InitParty(SceneObject side, string id, SceneObject? spawnPoint, float startProgress,
        float progressShare)
    {
        // OfType drops entries that are null or not a tree, so the runner and the loader below get
        // the same cleaned list.
        List<JsonTree> records =
            [.. side.GetPropController().GetSubJsonTree("heros", JsonTree.Empty)!.Values.OfType<JsonTree>()];
        Game.playbackRunner.AssignUids(id, records);
        var load = new WaitForCreateXViewObjects(side, records);
        ResourceManager.ScheduleWaitForRequest(load);
        // The progress is updated after each wait, before the check. With a start of 0.5 and a
        // share of 0.4, a half-finished load gives 0.7.
        for (; !load.isLoadOver; m_progress = startProgress + progressShare * load.progress)
            yield return null;
        // Only logged: the units exist by now, but they aren't put into formation, and loading
        // goes on.
        if (spawnPoint == null)
            GlobalManager.LogError("arena fail to find opponent spawn point");
        else
            side.GetFormationController().InitFormation(
                false, spawnPoint, load.GetResults().Select(static request => request.xo).OfType<SceneObject>());
    }

    private IEnumerator OnSceneReady(string name, JsonTree ps)
    {
        try
        {
            LateStart();
        }
        catch (Exception e)
        {
            Abort(e);
        }
        // The only yield, without which this method wouldn't be an iterator and wouldn't compile.
        yield break;
    }
}
