namespace Movra.Game;

/// <summary>
/// Manages a unit's combat values, health and rage. These are kept in the unit's property store, from which they are
/// displayed and recorded for replays.
/// </summary>
public sealed partial class CombatController : XBattleSmartBehaviour
{
    public const float MaxGirth = 1;

    private readonly JsonTree m_cp = new();
    private PropController m_propCtrl = null!;
    private BehaviorController m_behaviorCtrl = null!;
    private ActiveSkillController m_activeSkillCtrl = null!;
    private float m_nextAutoRecoverTime;
    private float m_autoRecoverInterval;
    private bool? m_isMainActorCamp;

    public string camp { get; private set; } = "";

    /// <summary>
    /// The extra radius of a large unit. Other units can hit it from farther away and keep more distance from it.
    /// </summary>
    public float girth { get; private set; }

    /// <summary>How far the unit's attacks reach.</summary>
    public int reach { get; private set; }

    /// <summary>Whether the unit began the battle on the player's side.</summary>
    public bool isMainPlayer => m_isMainActorCamp ??= camp == SceneObjectEx.GetCamp(GlobalManager.main_combat_actor!);

    /// <summary>Counters that effects increase and use up.</summary>
    public JsonTree skillTempProps { get; } = new();

    private bool IsOutOfPlay => GlobalManager.instance.isBattleEnd || Object.IsNullOrDead();

    private bool GainsRage => m_propCtrl.GetString("type") != "artifact" && !m_activeSkillCtrl.IsActiveSkillState();

    /// <summary>Returns the current combat values, with the bonuses from effects.</summary>
    public JsonTree GetCombatProps() => m_cp;

    /// <summary>Returns the base values, without the bonuses from effects.</summary>
    public JsonTree GetNakedCp() => m_propCtrl.GetSubJsonTree("n_cp", JsonTree.Empty);

    /// <summary>Returns the base values that percentage bonuses don't increase.</summary>
    public JsonTree GetNakedCp2() => m_propCtrl.GetSubJsonTree("n_cp_2", JsonTree.Empty);

    /// <summary>Returns the amounts that effects add. Code that changes them has to fire "e_cp" on the unit.</summary>
    public JsonTree GetEcp() => m_propCtrl.GetSubJsonTree("e_cp", JsonTree.Empty);

    /// <summary>
    /// Returns the percentages by which effects increase the base values. Code that changes them has to fire "e_cp_p"
    /// on the unit.
    /// </summary>
    public JsonTree GetEcpPercent() => m_propCtrl.GetSubJsonTree("e_cp_p", JsonTree.Empty);

    public int GetHP() => m_propCtrl.GetInt("hp");

    public int GetMaxHP() => m_cp.GetInt("max_hp");

    public float GetHpRatio() => (float)GetHP() / GetMaxHP();

    public int GetRage() => m_propCtrl.GetInt("rage");

    public int GetMaxRage() => m_cp.GetInt("max_rage");

    public void SetCamp(string newCamp)
    {
        camp = newCamp;
        m_propCtrl.SetString("camp", newCamp);
    }

    public bool IsEnemy(SceneObject other) => other != Object && SceneObjectEx.GetCamp(other) != camp;

    public void RestoreHP(bool fireEvent = true)
    {
        if (!m_propCtrl.GetBool("no_restore_hp") && !IsOutOfPlay)
            FillHp(fireEvent);
    }

    public void ResetRage(bool fireEvent = true)
    {
        if (m_propCtrl.GetBool("no_restore_rage") || IsOutOfPlay)
            return;
        var isQuick = m_propCtrl.GetObject("actor") is SceneObject { IsDestroyed: false } actor
            && actor.FindPropController()?.GetBool("is_quick_use_active_skill") == true;
        m_propCtrl.SetInt("rage",
            isQuick ? (GetMaxRage() * 0.5f).Rounded() : m_propCtrl.GetInt("initial_rage"), fireEvent);
    }

    public void RestoreHpAndRage()
    {
        RestoreHP(false);
        ResetRage(false);
    }

    public void FillHp(bool fireEvent = true) => m_propCtrl.SetInt("hp", GetMaxHP(), fireEvent);

    public void FillRage(bool fireEvent = true) => m_propCtrl.SetInt("rage", GetMaxRage(), fireEvent);

    /// <returns>The new health.</returns>
    public int HealHP(int amount)
    {
        var hp = (int)Math.Min((long)GetHP() + amount, GetMaxHP());
        m_propCtrl.SetInt("hp", hp);
        return hp;
    }

    /// <returns>The remaining health.</returns>
    public int __DamageHP(DamageCalContext record)
    {
        var oldHp = GetHP();
        var hp = Math.Max(0, oldHp - record.value);
        record.final_dmg_hp = oldHp - hp;
        m_propCtrl.SetInt("hp", hp);
        return hp;
    }

    public void AddRage(int amount)
    {
        var rate = DamageObject.GetRageRecoverRate(m_cp.GetFloat("rage_recover_value"));
        m_propCtrl.SetInt("rage", Math.Clamp(((rate + 1) * amount + GetRage()).Rounded(), 0, GetMaxRage()));
    }

    public void AttackRecoverRage()
    {
        if (GainsRage)
            AddRage(m_cp.GetInt("attack_rage_recover"));
    }

    public void KillRecoverRage(SceneObject victim)
    {
        if (GainsRage && victim.GetPropController().GetInt("kill_recover_rage_value") is > 0 and var amount)
            AddRage(amount);
    }

    /// <summary>Adds an artifact's bonus to the unit's values for the rest of the battle.</summary>
    public void SetArtifactAddition(JsonTree artifact)
    {
        var bonus = artifact.GetSubJsonTree("add_cp") ?? artifact.GetSubJsonTree("n_cp", JsonTree.Empty);
        foreach (var (key, member) in bonus)
        {
            if (!member.IsNumber() || bonus.GetFloat(key) is not (> 0 and var value))
                continue;
            GetEcp().AddFloat(key, value);
            var delay = ConfigManager.misc.GetFloat("flow_effect_delay");
            Object.GetAvatarController().FlowBuffText(key, true, "s_artifact_add_effect", value, delay);
            Object.FireEvent("e_cp", JsonTree.Empty);
        }
    }

    public void CheckFreeze(XEvent e)
    {
        this.SyncFreeze();
        for (var i = 0; i < m_skillObjects.Count; i++)
        {
            var skill = m_skillObjects.GetValueAtIndex(i);
            skill.SetPaused(skill.IsShouldBeFreeze());
        }
    }

    public void TestShowCamp() => Log.Info($"hp:{GetHP()} max hp:{GetMaxHP()} hp percent:{GetHpRatio()}");

    protected override void OnStart()
    {
        m_propCtrl = Object.GetPropController();
        m_behaviorCtrl = Object.GetBehaviorController();
        m_activeSkillCtrl = Object.GetActiveSkillController();
        camp = m_propCtrl.GetString("camp");
        girth = Math.Clamp(m_propCtrl.GetFloat("girth"), 0, MaxGirth);
        reach = m_propCtrl.GetInt("formation_row");
        m_autoRecoverInterval = ConfigManager.formula?.GetFloat("hp_rage_recover_second") ?? 0;
        InitCombatProps();
        InitSkillObjects();
        RestoreHpAndRage();
        CombatFreezeManager.instance.SetListener(this, CheckFreeze);
        GlobalManager.instance.battleEventService.SetEventListener("battle_start", this, StartBattle);
        m_propCtrl.SetPropertyChangeEventListener("rage", this,
            _ => GlobalManager.instance.playbackRecorder.RecordRage(Object));
    }

    protected override void OnLogicFrameUpdate()
    {
        if (!GlobalManager.instance.isBattleStart || Object.IsDead() || GlobalManager.instance.isPlayback)
            return;
        for (var i = 0; i < m_skillObjects.Count; i++)
            m_skillObjects.GetValueAtIndex(i).Update();
        if (GetTime() <= m_nextAutoRecoverTime)
            return;
        m_nextAutoRecoverTime = GetTime() + m_autoRecoverInterval;
        AutoRecover();
    }

    protected override void OnDestroyed()
    {
        if (GlobalManager.isQuitting)
            return;
        CombatFreezeManager.instance.RemoveListener(this, CheckFreeze);
        GlobalManager.instance.battleEventService.RemoveEventListener("battle_start", this, StartBattle);
    }

    private void StartBattle(XEvent e) => m_nextAutoRecoverTime = GetTime() + m_autoRecoverInterval;

    private void InitCombatProps()
    {
        m_propCtrl.SetSubJsonTree("cp", m_cp, false);
        m_propCtrl.SetSubJsonTree("e_cp", new JsonTree(), false);
        m_propCtrl.SetSubJsonTree("e_cp_p", new JsonTree(), false);
        m_propCtrl.SetPropertyChangeEventListener("n_cp", this, OnBonusesChanged);
        var events = Object.GetEventController();
        events.SetEventListener("e_cp", this, OnBonusesChanged);
        events.SetEventListener("e_cp_p", this, OnBonusesChanged);
        UpdateCombatProps();
    }

    private void OnBonusesChanged(XEvent e)
    {
        UpdateCombatProps();
        // Reduces the health to the new maximum, for example when a bonus has ended.
        if (GetHP() > GetMaxHP())
            FillHp();
    }

    private void UpdateCombatProps()
    {
        if (IsOutOfPlay)
            return;
        m_cp.Clear();
        m_cp.AddNumberic(GetNakedCp(), true);
        m_cp.AddByPercent(GetEcpPercent(), true);
        m_cp.AddNumberic(GetEcp(), true);
        m_cp.AddNumberic(GetNakedCp2(), true);
    }

    private void AutoRecover()
    {
        if (!Object.IsInCombatState() || m_behaviorCtrl.noRestoreHp)
            return;
        var gain = (DamageObject.GetHpRecoverRate(m_cp.GetFloat("hp_recover_value"), m_propCtrl.GetInt("level"))
            * GetMaxHP()).Rounded();
        if (gain < 1)
            return;
        HealHP(gain);
        Object.FlowText("auto_recover_hp", gain);
    }
}
