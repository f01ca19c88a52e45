namespace Movra.Game;

/// <summary>
/// A change to a unit or a skill, usually for a limited time. Created from a row of the table "effect".
/// </summary>
public abstract class XEffect : XPauseable
{
    /// <summary>The effect's parameters. Values missing here are taken from the effect's row.</summary>
    protected readonly JsonTree m_prop;

    protected readonly SceneObject? m_attacker;
    protected readonly string m_belongSkillID;

    private float m_endTime;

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

    /// <summary>The duration in seconds; 0 for no limit.</summary>
    public float keep_time { get; }

    public STATE state { get; set; }

    /// <summary>The unit that caused the effect; null if it is gone.</summary>
    public SceneObject? sender => m_attacker;

    public JsonTree prop => m_prop;

    public int effectLevel => m_prop.GetInt("level", 1);

    /// <summary>1: a unit can have only one effect of this type. 2: only one with this id.</summary>
    public int overlayType => m_prop.GetInt("overlay_type");

    /// <summary>The effect's value at its level.</summary>
    protected float Value => GetAddValue(m_prop, effectLevel);

    /// <summary>Returns the value of an effect's row at a level.</summary>
    public static float GetAddValue(JsonTree effect, int level) => effect.GetFloat("base_value_added")
        + effect.GetFloat("level_grow") * Math.Clamp(level, 0, Math.Max(0, effect.GetInt("max_level")));

    /// <summary>Whether the effect ends by itself after <see cref="keep_time"/>.</summary>
    public bool IsNeedSelfDestroy() => keep_time != 0;

    /// <summary>Whether the effect has to pause now because the battle is frozen.</summary>
    public bool IsShouldBePause() =>
        state != STATE.STOPPED && CombatFreezeManager.IsShouldBeFreeze(m_attacker, m_belongSkillID);

    public override bool IsPause() => state == STATE.PAUSE;

    public virtual bool Start()
    {
        Init();
        m_endTime = GetTime() + keep_time;
        state = STATE.STARTED;
        return true;
    }

    /// <summary>Called in each logic step, even while the effect is paused.</summary>
    public virtual void SmartUpdate()
    {
        if (state == STATE.IDLE)
            GlobalManager.LogError("effect Update when state idle:effect id:" + effectID);
        CheckExpiry();
    }

    /// <summary>Ends the effect. Further calls do nothing.</summary>
    public virtual void Stop()
    {
        var oldState = state;
        state = STATE.STOPPED;
        if (oldState == STATE.IDLE)
            GlobalManager.LogError("effect stop when state idle:effect id:" + effectID);
        else if (oldState != STATE.STOPPED)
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
        if (state == STATE.STARTED && IsNeedSelfDestroy() && GetTime() > m_endTime)
            Stop();
    }

    /// <summary>Undoes the changes that the effect made when it started.</summary>
    protected abstract void OnStop();
}
