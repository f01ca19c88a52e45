namespace Movra.Game;

/// <summary>A state in which two sides fight. Side A is the player's.</summary>
public abstract partial class BattleState(string name, XSmartBehaviour owner) : GameState(name, owner), ILoadLevelCallback
{
    public const string MP_SPAWN_POINT = "HeroSpawnPoint";
    public const string OPP_SPAWN_POINT = "OpponentSpawnPoint";

    // The shares of the two sides in the progress of loading.
    protected const float m_perA = 0.5f;
    protected const float m_perB = 0.5f;

    protected float m_progress;
    protected XEventHandler? m_onOverCb;

    private List<string> m_cameraSetting = [];
    private SceneObject? m_bossShowMonster;

    public BATTLE_STATE battleState { get; protected set; }

    public BattleContext? context { get; protected set; }

    /// <summary>Seconds; 0 or less for no limit.</summary>
    public int maxBattleTime { get; protected set; }

    /// <summary>What screens note for the time of this battle.</summary>
    public JsonTree battleTempData { get; } = new();

    public virtual bool isNeedRecord => true;

    protected static GlobalManager Game => GlobalManager.instance;

    private bool IsCity => name == "City";

    /// <summary>Whether the battle only shows a record.</summary>
    public virtual bool IsPlayBackState() => false;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if (IsCity && cfg.GetBool("team_empty"))
            return;
        HudMgr.instance.ResetViewport();
        if (!IsCity && GlobalManager.mainCamera is { } camera)
            camera.Enabled = true;
        BattleTimeMgr.instance.Init();
        BattleLocalUIDGenerator.Init();
        battleState = BATTLE_STATE.IDLE;
        startOK = m_isCallbattleOverCb = false;
        winner = m_loser = m_bossShowMonster = null;
        m_aPlayerCamp = m_bPlayerCamp = "";
        TakeContext(cfg.GetObject("battle_context") as BattleContext);
    }

    public virtual IEnumerator StartLoad(string name, JsonTree ps)
    {
        yield break;
    }

    public virtual float GetLoadProgress() => m_progress;

    /// <summary>Scene and units are ready: the fight begins, after the entrance of a campaign's boss if there is one.</summary>
    public virtual void LateStart()
    {
        if (name == "mainline" && !BattleMgr.instance.isNoGraphics
            && bPlayerFormation?.FirstOrDefault(static unit => unit.GetPropController().GetString("timeline") != "") is { } boss)
            BossShow(boss);
        else
            StartBattle();
    }

    public override void End()
    {
        if (IsCity && aPlayer == null)
        {
            base.End();
            return;
        }
        UIMgr.instance.CloseUI("CombatUI");
        UIMgr.instance.CloseUI("PlaybackCombatUI");
        UIMgr.instance.CloseUI("SkillPreviewCombatUI");
        if (GlobalManager.sceneRoot != null)
            ClearField();
        ClearHeroPropList();
        battleTempData.Clear();
        battleDebugInfo.Clear();
        BattleMgr.instance.Clear();
        CombatStatMgr.instance.EndCombat(useBattleTime);
        if (Game.nextState?.name != "playback")
            Game.playbackRecorder.Clear();
        base.End();
        Time.Scale = 1;
        tickCount = 0;
        Game.battleEventService.ClearAllEvent();
        BatteryMgr.instance.OnBattleEnd();
    }

    public override bool CanTransferTo(string new_state, JsonTree ps)
    {
        // A player who has lost his session must get out whatever is loading.
        if (startOK || new_state is "Update" or "UserPlatformLogin" || ps.GetBool("force"))
            return true;
        Log.Error("battlestate not state ok, want to transfer to:" + new_state);
        return false;
    }

    public override void ReturnToLastUI() => CityMgr.instance.EnterCity();

    public virtual void SetBattleCamera()
    {
        var (from, to) = m_cameraSetting switch
        {
            [var first, var second, ..] => (first, second),
            [var only] => (null, only),
            _ when name is "arena" or "auto_combat" or "test_combat" => ("arena_side", "arena_side"),
            _ => ("back", "side"),
        };
        GlobalManager.cameraController.GotoState("FormationFollow", JsonTree.Create(
            "from", from is null ? null : CameraController.Row(from), "to", CameraController.Row(to)));
    }

    public bool IsTeamAutoUseActiveSkill() => GlobalManager.main_combat_actor!.GetFormationController().IsTeamAutoUseActiveSkill();

    /// <returns>Whether the player's heroes cast their rage skills by themselves from now on.</returns>
    public virtual bool SwitchTeamAutoUseActiveSkill()
    {
        var isAuto = GlobalManager.main_combat_actor!.GetFormationController().SetTeamAutoUseActiveSkill(!IsTeamAutoUseActiveSkill());
        SaveAutoBattleSetting(name, isAuto);
        return isAuto;
    }

    public static void SaveAutoBattleSetting(string type, bool isAuto)
    {
        if (GlobalManager.main_actor != null)
            PreferenceStore.Current.SetInt(AutoBattleKey(type), isAuto ? 1 : 2);
    }

    /// <summary>A battle that can't start gives the player back to the city.</summary>
    protected void GiveUp(Exception reason)
    {
        GlobalManager.LogException(reason);
        if (IsCity)
            return;
        BattleMgr.instance.SetIsNoGraphics(false);
        m_owner.StartRoutine(Return());

        static IEnumerator Return()
        {
            // The load that led here has to end before the next one begins.
            yield return null;
            yield return CityMgr.instance.EnterCityAsync(JsonTree.Create("force", true));
            UIMgr.instance.ShowMessage("s_battle_start_failed");
        }
    }

    private static string AutoBattleKey(string type) =>
        GlobalManager.main_actor!.GetPropController().GetString("lord.uid") + "auto_battle_" + type;

    private static void ResumeAuotBattleSetting(string type)
    {
        if (GlobalManager.main_actor == null || type == "arena")
            return;
        var saved = PreferenceStore.Current.GetInt(AutoBattleKey(type));
        if (saved is 1 or 2 || (saved == 0 && GlobalManager.main_actor.GetPropController().GetString("dungeonView.dungeon") != ""))
            GlobalManager.main_combat_actor!.GetFormationController().SetTeamAutoUseActiveSkill(saved != 2);
    }

    private void TakeContext(BattleContext? given)
    {
        context = given;
        SetSides(given?.aPlayer, given?.bPlayer);
        m_cameraSetting = [.. given?.cameraSetting ?? []];
        maxBattleTime = given?.maxBattleTime ?? 0;
        m_onOverCb = given?.onBattleOver;
        if (given is null)
            return;
        if (given.randomSeed == 0)
            given.randomSeed = GlobalManager.InitCombatRandomSeed();
        else
            GlobalManager.SetCombatRandomSeed(given.randomSeed);
        SpawnMgr.instance.Init();
        CombatStatMgr.instance.StartCombat();
    }

    private void BossShow(SceneObject boss)
    {
        aPlayerFormation?.GotoState("Idle");
        bPlayerFormation?.GotoState("Idle");
        Time.Scale = 1;
        m_bossShowMonster = boss;
        var props = boss.GetPropController();
        var clip = props.GetString("timeline_animation");
        var animation = boss.GetAnimationController();
        animation.Play(clip, false, JsonTree.Create("sound", $"{props.GetString("res_path")}_s_{clip.ToLowerInvariant()}"));
        animation.PlayQueue("Idle");
        UIMgr.instance.CloseAllUI();
        GlobalManager.cameraController.GotoState("BossShow", JsonTree.Create(
            "cb", (CsCallbackFunc)OnBossShown, "timelineName", props.GetString("timeline"), "boss", boss));
    }

    private void OnBossShown(XEvent e)
    {
        if (m_cameraSetting.Count == 2)
            m_cameraSetting[0] = m_cameraSetting[1];
        m_bossShowMonster = null;
        BattleTimeMgr.instance.Init();
        StartBattle();
    }

    private void StartBattle()
    {
        try
        {
            CombatFreezeManager.instance.Init();
            BatteryMgr.instance.OnBattleStart();
            if (IsCity)
            {
                maxBattleTime = int.MaxValue;
            }
            else
            {
                SetBattleCamera();
                Game.PlayBackGroundMusic((context ?? throw new InvalidOperationException($"{name} has no battle_context")).bgmName);
            }
            Game.globalProperties.SetBool("show_grid", true);
            InitBattleTime();
            PrepareBossAppearPrompt();
            BeginFight();
            TriggerGuide();
            if (!IsCity)
            {
                ResumeAuotBattleSetting(name);
                RecordAutoSkill();
                UIMgr.instance.ShowUI(
                    this is SkillBattleState ? "SkillPreviewCombatUI"
                    : name is "playback_general" or "test_combat" ? "PlaybackCombatUI" : "CombatUI",
                    state_ps);
            }
            startOK = true;
            Log.Info("battle state all ready" + name);
        }
        catch (Exception e)
        {
            GiveUp(e);
        }
    }

    private void BeginFight()
    {
        var inputs = BattleMgr.instance.battleUserInputMgr;
        inputs.Init(context?.userInput);
        Time.Scale = 1;
        if (GlobalManager.main_actor != null && !IsCity)
        {
            battleTempData.SetInt64("lord_exp", GlobalManager.main_actor.GetPropController().GetInt64("lord.exp"));
            // A record that is run again keeps the speed with which it began.
            if (context?.userInput is null)
                inputs.SetBattleTimeScale(BattleTimeMgr.instance.frameCount, 1);
        }
        foreach (var formation in (ReadOnlySpan<FormationController?>)[aPlayerFormation, bPlayerFormation])
        {
            formation?.GotoState("Alert");
            formation?.SkillBehaviourGotoState("Alert");
        }
        battleState = BATTLE_STATE.START;
        foreach (var (uid, ps) in m_heroPropList)
            HeroPropListCopy.TryAdd(uid, ps.Clone());
        Resume();
        AddCombatEffect();
        Game.battleEventService.FireEvent("battle_start", JsonTree.Empty);
    }

    /// <summary>Passive skills count from the first step on, and nobody begins with less health for having more of it.</summary>
    private void AddCombatEffect()
    {
        if (IsCity)
            return;
        aPlayerFormation?.StartStateSkillObj();
        bPlayerFormation?.StartStateSkillObj();
        var units = AllUnits().ToList();
        // What an effect adds by starting begins in the second round.
        for (var round = 0; round < 2; round++)
            foreach (var unit in units)
                unit.GetEffectController().__UpdateStateImmediately();
        foreach (var unit in units)
        {
            unit.GetCombatController().RestoreHP();
            unit.GetCombatController().ResetRage();
        }
    }

    /// <summary>A replay has to know whether the heroes began by casting on their own. In a fight that nobody sees they do.</summary>
    private void RecordAutoSkill()
    {
        if (name == "mainline" && context!.userInput is null)
            BattleMgr.instance.battleUserInputMgr.SetAutoUseActiveSkill(
                BattleTimeMgr.instance.frameCount, BattleMgr.instance.isNoGraphics || IsTeamAutoUseActiveSkill());
    }

    private void TriggerGuide()
    {
        if (state_ps?.GetSubJsonTree("level_info") is { } level)
            Game.guideMgr.TriggerGuide("EnterBattle", JsonTree.Create("0", level["pk_type"], "1", level["level_id"]).ToString());
        else if (name is not ("test_combat" or "playback_general"))
            Game.guideMgr.TriggerGuide("EnterBattle", "");
    }

    private void ClearField()
    {
        Tween.StopAll();
        DestroyAllCorpse();
        if (!IsPlayBackState())
            foreach (var unit in AllUnits().Where(static unit => !unit.IsDead()).ToList())
                unit.GetBehaviorController().GotoState("CombatOver", new JsonTree());
        FxBuilder.instance.FreeAllFxEffect();
        foreach (var unit in GameHost.Current.Scenes.FindAllWithTag("XObject"))
            ObjectBuilder.instance.DestroyXObject(unit);
        AttackMgr.instance.ClearAllAttackObjects();
        EngineObject.DestroyNow(aPlayerFormation);
        EngineObject.DestroyNow(bPlayerFormation);
        Game.StopBackGroundMusic();
        Game.globalProperties.SetBool("show_grid", false);
        ScreenEffectManager.instance.ShowScreenDimmed(false);
        GlobalManager.cameraController.CanExcuteNextAction = true;
        GlobalManager.cameraController.GotoState("Idle");
        m_bossShowMonster = m_boss = null;
        EngineObject.Destroy(GlobalManager.sceneRoot);
    }
}
