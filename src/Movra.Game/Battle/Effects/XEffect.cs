namespace Movra.Game;

/// <summary>A change that lasts for a time, made from a row of "effect".</summary>
public abstract class XEffect : XPauseable
{
    /// <summary>What its maker told it, over its row.</summary>
    protected readonly JsonTree m_prop;

    protected readonly SceneObject? m_attacker;
    protected readonly string m_belongSkillID;

    private float m_overTime;

    protected XEffect(JsonTree prop)
    {
        m_prop = prop;
        m_attacker = prop.GetSceneObject("sender");
        m_belongSkillID = prop.GetString("belong_skill_id");
        effectID = prop.GetString("effect_id");
        effectType = prop.GetString("effect_type");
        keep_time = prop.GetFloat("keep_time");
        if (prop.GetInt("level") == 0)
            prop["level"] = prop.GetSubJsonTree("skill_prop")?.GetInt("level") ?? 1;
    }

    public enum STATE
    {
        IDLE,
        PAUSE,
        STARTED,
        STOPPED,
    }

    public string uid { get; } = BattleLocalUIDGenerator.NextUID();

    public string effectID { get; }

    public string effectType { get; }

    /// <summary>Seconds of life; 0 for no limit.</summary>
    public float keep_time { get; }

    public STATE state { get; set; }

    public SceneObject? sender => m_attacker;

    public JsonTree prop => m_prop;

    public int effectLevel => m_prop.GetInt("level", 1);

    /// <summary>1: a unit bears one effect of this type at most. 2: one of this id.</summary>
    public int overlayType => m_prop.GetInt("overlay_type");

    /// <summary>The row's value at the effect's level.</summary>
    protected float Value => GetAddValue(m_prop, effectLevel);

    /// <summary>What a row is worth at a level.</summary>
    public static float GetAddValue(JsonTree effect, int level) => effect.GetFloat("base_value_added")
        + effect.GetFloat("level_grow") * Math.Clamp(level, 0, Math.Max(0, effect.GetInt("max_level")));

    public bool IsNeedSelfDestroy() => keep_time != 0;

    public bool IsShouldBePause() =>
        state != STATE.STOPPED && CombatFreezeManager.IsShouldBeFreeze(m_attacker, m_belongSkillID);

    public override bool IsPause() => state == STATE.PAUSE;

    public virtual bool Start()
    {
        Init();
        m_overTime = GetTime() + keep_time;
        state = STATE.STARTED;
        return true;
    }

    /// <summary>Each logic step, also while paused.</summary>
    public virtual void SmartUpdate()
    {
        if (state == STATE.IDLE)
            GlobalManager.LogError("effect Update when state idle:effect id:" + effectID);
        CheckExpiry();
    }

    /// <summary>Ends the effect; only the first call does anything.</summary>
    public virtual void Stop()
    {
        var before = state;
        state = STATE.STOPPED;
        if (before == STATE.IDLE)
            GlobalManager.LogError("effect stop when state idle:effect id:" + effectID);
        else if (before != STATE.STOPPED)
            OnStop();
    }

    public override void Pause()
    {
        if (!IsShouldBePause())
            return;
        base.Pause();
        state = STATE.PAUSE;
    }

    public override void Resume()
    {
        if (state != STATE.PAUSE)
            return;
        base.Resume();
        state = STATE.STARTED;
    }

    protected void CheckExpiry()
    {
        if (state == STATE.STARTED && IsNeedSelfDestroy() && GetTime() > m_overTime)
            Stop();
    }

    /// <summary>Undoes what the start did.</summary>
    protected abstract void OnStop();
}
