namespace Movra.Game;

/// <summary>
/// Base of the states in which two sides fight. Side A is the player's. Subclasses add the camera, music and screens
/// for each kind of battle.
/// </summary>
public abstract partial class BattleState(string name, XSmartBehaviour owner)
    : GameState(name, owner), ILoadLevelCallback
{
    public const string MP_SPAWN_POINT = "HeroSpawnPoint";
    public const string OPP_SPAWN_POINT = "OpponentSpawnPoint";

    // Each side's share of the loading progress.
    protected const float m_perA = 0.5f;
    protected const float m_perB = 0.5f;

    protected float m_progress;
    protected XEventHandler? m_onOverCb;

    public BATTLE_STATE battleState { get; protected set; }

    public BattleContext? context { get; protected set; }

    /// <summary>The time limit in seconds; 0 or less for no limit.</summary>
    public int maxBattleTime { get; protected set; }

    /// <summary>Data that screens store for the duration of the battle.</summary>
    public JsonTree battleTempData { get; } = new();

    public virtual bool isNeedRecord => true;

    protected static GlobalManager Game => GlobalManager.instance;

    /// <summary>Whether the battle is a replay that only repeats recorded events.</summary>
    public virtual bool IsPlayBackState() => false;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        Prepare(cfg);
    }

    public virtual IEnumerator StartLoad(string name, JsonTree ps)
    {
        yield break;
    }

    public virtual float GetLoadProgress() => m_progress;

    /// <summary>Starts the fight once the scene and the units are ready.</summary>
    public virtual void LateStart()
    {
        try
        {
            CombatFreezeManager.instance.Init();
            BatteryMgr.instance.OnBattleStart();
            OnFightStarting();
            Game.globalProperties.SetBool("show_grid", true);
            InitBattleTime();
            BeginFight();
            OnFightStarted();
            startOK = true;
            Log.Info("battle state all ready" + name);
        }
        catch (Exception e)
        {
            Abort(e);
        }
    }

    public override void End()
    {
        // Skips the cleanup, because a battle without a context and sides has never begun.
        if (context is null && aPlayer == null)
        {
            base.End();
            return;
        }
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
        // Allows the login states even while the battle is loading, so that a player whose session has ended can leave.
        if (startOK || new_state is "Update" or "UserPlatformLogin" || ps.GetBool("force"))
            return true;
        Log.Error("battlestate not state ok, want to transfer to:" + new_state);
        return false;
    }

    public override void ReturnToLastUI() => CityMgr.instance.EnterCity();

    /// <summary>Points the camera at the fight.</summary>
    public virtual void SetBattleCamera()
    {
    }

    protected virtual void Prepare(JsonTree cfg)
    {
        HudMgr.instance.ResetViewport();
        BattleTimeMgr.instance.Init();
        BattleLocalUIDGenerator.Init();
        battleState = BATTLE_STATE.IDLE;
        startOK = m_isCallbattleOverCb = false;
        winner = m_loser = null;
        m_aPlayerCamp = m_bPlayerCamp = "";
        ApplyContext(cfg.GetObject("battle_context") as BattleContext);
    }

    /// <summary>Called just before the fight begins.</summary>
    protected virtual void OnFightStarting()
    {
    }

    /// <summary>Called when the fight has begun, before its first step.</summary>
    protected virtual void OnFightStarted()
    {
    }

    protected virtual void InitInputs() => BattleMgr.instance.battleUserInputMgr.Init(context?.userInput);

    /// <summary>
    /// Starts the passive skills, so that they are active from the first step. Then restores the units' health, because
    /// these skills may have raised its maximum.
    /// </summary>
    protected virtual void AddCombatEffect()
    {
        aPlayerFormation?.StartStateSkillObj();
        bPlayerFormation?.StartStateSkillObj();
        var units = AllUnits().ToList();
        // Updates twice, because the first round may add new effects, which start in the second.
        for (var round = 0; round < 2; round++)
            foreach (var unit in units)
                unit.GetEffectController().__UpdateStateImmediately();
        foreach (var unit in units)
        {
            unit.GetCombatController().RestoreHP();
            unit.GetCombatController().ResetRage();
        }
    }

    /// <summary>Called when the battle can't start or continue.</summary>
    protected virtual void Abort(Exception reason) => GlobalManager.LogException(reason);

    private void ApplyContext(BattleContext? newContext)
    {
        context = newContext;
        SetSides(newContext?.aPlayer, newContext?.bPlayer);
        maxBattleTime = newContext?.maxBattleTime ?? 0;
        m_onOverCb = newContext?.onBattleOver;
        if (newContext is null)
            return;
        if (newContext.randomSeed == 0)
            newContext.randomSeed = GlobalManager.InitCombatRandomSeed();
        else
            GlobalManager.SetCombatRandomSeed(newContext.randomSeed);
        SpawnMgr.instance.Init();
        CombatStatMgr.instance.StartCombat();
    }

    private void BeginFight()
    {
        InitInputs();
        Time.Scale = 1;
        foreach (var formation in (ReadOnlySpan<FormationController?>)[aPlayerFormation, bPlayerFormation])
        {
            formation?.GotoState("Alert");
            formation?.SkillBehaviourGotoState("Alert");
        }
        battleState = BATTLE_STATE.START;
        foreach (var (uid, properties) in m_heroPropList)
            HeroPropListCopy.TryAdd(uid, properties.Clone());
        Resume();
        AddCombatEffect();
        Game.battleEventService.FireEvent("battle_start", JsonTree.Empty);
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
        aPlayerFormation = bPlayerFormation = null;
        Game.globalProperties.SetBool("show_grid", false);
        ScreenEffectManager.instance.ShowScreenDimmed(false);
        GlobalManager.cameraController.CanExcuteNextAction = true;
        GlobalManager.cameraController.GotoState("Idle");
        EngineObject.Destroy(GlobalManager.sceneRoot);
    }
}
