namespace Movra.Game;

/// <summary>
/// Base of a unit's two state machines, one for movement and one for skills. Also holds the settings from the unit's
/// row in the table "behavior".
/// </summary>
public abstract class UnitStateMachine<TState> : XBattleSmartBehaviour, IEnumerable<KeyValuePair<string, TState>>
    where TState : XUnitState
{
    protected PropController m_psCtrl = null!;
    protected string m_type = "";

    private SceneObject? m_master;
    private bool m_summonNonTrackable;
    private int m_batiCount;
    private bool m_isPaused;

    public FSM<TState> fsm { get; } = new();

    public TState? currentState => fsm.current;

    public string currentStateName => fsm.current?.name ?? "";

    /// <summary>The name of the state that was requested last, even if the request was refused.</summary>
    public string nextStateName => fsm.nextState?.name ?? "";

    /// <summary>
    /// The name of the state after the last call of GotoState. Unlike <see cref="currentStateName"/>, it isn't updated
    /// when a state ends by itself.
    /// </summary>
    public string cur_state_name { get; private set; } = "";

    public string behaviorID { get; private set; } = "";

    public JsonTree behaviorCfg { get; private set; } = JsonTree.Empty;

    public bool autoFindEnemy { get; private set; }

    public bool isAutoUseSkill { get; private set; }

    public bool isAutoUseAutoSkill { get; private set; }

    public bool isAutoUseActiveSkill { get; private set; }

    public bool isNoMove { get; private set; }

    /// <summary>Whether the unit has super armour, which blocks control effects such as stuns.</summary>
    public bool isBati => m_batiCount > 0;

    /// <summary>Whether the unit is invincible.</summary>
    public bool isWudi { get; private set; }

    public bool noMiss { get; private set; }

    public bool noRestoreHp { get; private set; }

    public bool noRestoreRage { get; private set; }

    public bool isNoDirectDmg { get; private set; }

    public bool noDamage { get; private set; }

    /// <summary>How far a unit without an enemy may be from its home cell; 0 if it never returns there.</summary>
    public float goBackDis => behaviorCfg.GetFloat("goback_dis");

    public float callRadius => behaviorCfg.GetFloat("call_radius");

    public bool defMode => behaviorCfg.GetBool("def_mode");

    public void SetAutoBattle(bool on) => autoFindEnemy = on;

    public void SetAutoUseSkill(bool on) => isAutoUseSkill = on;

    public void SetAutoUseAutoSkill(bool on) => isAutoUseAutoSkill = on;

    public void SetAutoUseActiveSkill(bool on) => isAutoUseActiveSkill = on;

    public void SetWudi(bool on) => isWudi = on;

    public void SetNoMiss(bool on) => noMiss = on;

    public void SetNoAutoRestoreHp(bool on) => noRestoreHp = on;

    public void SetNoAutoRestoreRage(bool on) => noRestoreRage = on;

    public void SetNoDirectDmg(bool on) => isNoDirectDmg = on;

    public void SetNoDamage(bool on) => noDamage = on;

    public void AddBati() => m_batiCount++;

    public void ReduceBati() => m_batiCount--;

    public void SetNoMove(bool on)
    {
        isNoMove = on;
        m_psCtrl.FirePropertyChangeEvent("no_move");
    }

    public virtual void SetBehaviorID(string behaviorid)
    {
        var row = ConfigManager.GetConfig("behavior", behaviorid);
        behaviorID = behaviorid;
        behaviorCfg = row ?? JsonTree.Empty;
        if (row is null)
        {
            GlobalManager.LogError("fail to find behavior config " + behaviorid);
            return;
        }

        autoFindEnemy = row.GetBool("auto_find_enemy");
        isAutoUseSkill = row.GetBool("auto_use_skill");
        isAutoUseAutoSkill = row.GetBool("auto_use_auto_skill");
        isAutoUseActiveSkill = row.GetBool("auto_use_active_skill");
        isNoMove = row.GetBool("no_move");
        noRestoreHp = row.GetBool("no_restore_hp");
        noRestoreRage = row.GetBool("no_restore_rage");
        isNoDirectDmg = row.GetBool("no_direct_dmg");
        noDamage = row.GetBool("no_dmg");
    }

    /// <summary>Updates the current state. The unit's formation calls this on each logic step.</summary>
    public void Think()
    {
        if (!m_isPaused)
            fsm.OnSmartUpdate();
    }

    public bool GotoState(string name, JsonTree? cfg = null) => GotoState(name, false, false, cfg);

    /// <inheritdoc cref="FSM{T}.GotoState"/>
    public bool GotoState(string name, bool restartSame, bool pauseCurrent, JsonTree? cfg)
    {
        var isAccepted = fsm.GotoState(name, restartSame, pauseCurrent, cfg);
        cur_state_name = currentStateName;
        return isAccepted;
    }

    public void SetDefaultState(string name) => fsm.SetDefaultState(name);

    public void ResumeLastState() => fsm.ResumeLastState();

    public void Alert() => GotoState("Alert");

    public void Idle() => GotoState("Idle");

    public void LeanBack() => GotoState("LeanBack");

    public void OnDeath(SceneObject? killer) => GotoState("Death", JsonTree.Create("killer", killer));

    public void OnFrozen(JsonTree cfg) => GotoState("Frozen", false, true, cfg);

    public void OnHitBack(float distance, float time) =>
        GotoState("HitBack", JsonTree.Create("distance", distance, "keep_time", time));

    /// <summary>Called when a hit has reduced the unit's health.</summary>
    public void OnDamage(DamageObject dmg)
    {
        Object.GetAvatarController().ShowCombatBloodBar();
        if (m_master != null)
            m_master.RaiseEvent("be_damage", "skill_id", dmg.skillProp?.GetString("id"));
    }

    /// <summary>Whether other units can target this one.</summary>
    public bool IsTrackable() => m_type != "artifact" && !m_summonNonTrackable && fsm.current?.IsTrackable() == true;

    public bool IsCanUseActivateSkill() => fsm.current?.IsCanUseActivateSkill() == true;

    public bool IsCanPauseAnimation() => fsm.current?.IsCanPauseAnimation() == true;

    public override void Pause()
    {
        base.Pause();
        m_isPaused = true;
        fsm.PauseCurrentState();
    }

    public override void Resume()
    {
        base.Resume();
        m_isPaused = false;
        fsm.ResumeCurrentState();
    }

    public void CheckFreeze(XEvent e) => this.SyncFreeze();

    public IEnumerator<KeyValuePair<string, TState>> GetEnumerator() => fsm.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Adds all states and sets the default state.</summary>
    protected abstract void AddStates();

    protected sealed override void OnStart()
    {
        m_psCtrl = Object.GetPropController();
        m_master = m_psCtrl.GetObject("actor") as SceneObject;
        m_type = m_psCtrl.GetString("type");
        m_summonNonTrackable = m_psCtrl.GetBool("summon_non_trackable");
        SetBehaviorID(m_psCtrl.GetString("behavior_id"));
        AddStates();
        Object.GetEventController().SetEventListener("freeze", this, _ =>
        {
            if (!Object.IsDead())
                Pause();
        });
        CombatFreezeManager.instance.SetListener(this, CheckFreeze);
        fsm.GotoState("Idle");
    }

    protected override void OnLogicFrameUpdate() => fsm.OnLogicFrameUpdate();

    protected override void OnRenderFrameUpdate() => fsm.OnRenderFrameUpdate();

    protected override void OnDestroyed()
    {
        if (!GlobalManager.isQuitting)
            CombatFreezeManager.instance.RemoveListener(this, CheckFreeze);
    }
}
