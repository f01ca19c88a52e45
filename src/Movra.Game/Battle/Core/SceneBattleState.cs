namespace Movra.Game;

/// <summary>
/// A battle in its own scene, with a camera, music and a screen. Afterwards the player returns to the city.
/// </summary>
public abstract class SceneBattleState(string name, XSmartBehaviour owner) : BattleState(name, owner)
{
    /// <summary>
    /// One or two rows of "scene_camera". The last one is for the fight. If there are two, the camera starts at the
    /// first.
    /// </summary>
    protected List<string> CameraRowIds { get; private set; } = [];

    /// <summary>Whether the player can only watch the battle.</summary>
    protected virtual bool IsOnlyWatched => false;

    protected virtual string CombatScreen => IsOnlyWatched ? "PlaybackCombatUI" : "CombatUI";

    /// <summary>The rows of "scene_camera" that are used if the battle's context names none.</summary>
    protected virtual (string From, string To) DefaultCamera => ("back", "side");

    public override void SetBattleCamera()
    {
        var (from, to) = CameraRowIds switch
        {
            [var first, var second, ..] => (first, second),
            [var only] => (null, only),
            _ => DefaultCamera,
        };
        GlobalManager.cameraController.GotoState("FormationFollow", JsonTree.Create(
            "from", from is null ? null : CameraController.Row(from), "to", CameraController.Row(to)));
    }

    public override void OnRenderFrameUpdate()
    {
        // Pauses the fight while the window isn't focused. Also waits until the clouds of the loading screen are gone,
        // because the two sides meet within half a second, which the player would miss.
        var isVisible = GameHost.Current.Application.IsVisible && (tickCount > 0 || !UICloudLoading.IsCoveringScreen);
        if (isVisible || BattleMgr.instance.isNoGraphics)
            base.OnRenderFrameUpdate();
    }

    public override void End()
    {
        UIMgr.instance.CloseUI(CombatScreen);
        Game.StopBackGroundMusic();
        base.End();
    }

    protected override void Prepare(JsonTree cfg)
    {
        base.Prepare(cfg);
        CameraRowIds = [.. context?.cameraSetting ?? []];
        if (GlobalManager.mainCamera is { } camera)
            camera.Enabled = true;
    }

    protected override void OnFightStarting()
    {
        SetBattleCamera();
        Game.PlayBackGroundMusic(
            (context ?? throw new InvalidOperationException($"{name} has no battle_context")).bgmName);
    }

    protected override void InitInputs()
    {
        base.InitInputs();
        if (GlobalManager.main_actor == null)
            return;
        battleTempData.SetInt64("lord_exp", GlobalManager.main_actor.GetPropController().GetInt64("lord.exp"));
        // Records the normal speed at the start, except in a repeated battle, which already has a recorded speed.
        if (context?.userInput is null)
            BattleMgr.instance.battleUserInputMgr.SetBattleTimeScale(BattleTimeMgr.instance.frameCount, 1);
    }

    protected override void OnFightStarted()
    {
        if (state_ps?.GetSubJsonTree("level_info") is { } level)
            Game.guideMgr.TriggerGuide("EnterBattle",
                JsonTree.Create("0", level["pk_type"], "1", level["level_id"]).ToString());
        else if (!IsOnlyWatched)
            Game.guideMgr.TriggerGuide("EnterBattle", "");
        ResumeAuotBattleSetting(name);
        UIMgr.instance.ShowUI(CombatScreen, state_ps);
    }

    protected override void OnBattleOver(SceneObject? winner, SceneObject? loser)
    {
        base.OnBattleOver(winner, loser);
        StoreResult(winner);
    }

    /// <summary>Stores the result for replays and statistics.</summary>
    protected virtual void StoreResult(SceneObject? winner)
    {
        Game.playbackRecorder.RecordPlayerData(aPlayer!);
        Game.playbackRecorder.RecordPlayerData(bPlayer!);
        CombatStatMgr.instance.SetCombatResult(winner == aPlayer, aPlayer!, bPlayer!);
    }

    protected override void Abort(Exception reason)
    {
        base.Abort(reason);
        BattleMgr.instance.SetIsNoGraphics(false);
        m_owner.StartRoutine(ReturnToCity());

        static IEnumerator ReturnToCity()
        {
            // Waits a frame, because the current loading has to end before the next can begin.
            yield return null;
            yield return CityMgr.instance.EnterCityAsync(JsonTree.Create("force", true));
            UIMgr.instance.ShowMessage("s_battle_start_failed");
        }
    }
}
