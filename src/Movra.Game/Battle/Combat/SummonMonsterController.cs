namespace Movra.Game;

/// <summary>Kills a summoned unit when its time is up or its summoner dies.</summary>
public sealed class SummonMonsterController : XBattleSmartBehaviour
{
    private STATE m_state = STATE.DEATH;
    private float m_overTime;

    public enum STATE
    {
        IDLE,
        DEATH,
    }

    public enum SUMMON_DIE_TYPE
    {
        KILL_WHEN_SUMMON_DIE,
        NOT_KILL,
        KILL_WHEN_HERO_SUMMON_DIE,
    }

    /// <summary>The unit's lifetime in seconds; 0 for no limit.</summary>
    public float keep_time { get; set; }

    public bool IsSelfDestroy() => keep_time != 0;

    public void Init(SceneObject? summoner, JsonTree skillProp)
    {
        if (!summoner.IsAlive())
        {
            OnDeath();
            return;
        }
        CombatFreezeManager.instance.SetListener(this, CheckFreeze);
        summoner.GetEventController().SetEventListener("die", this, _ => OnSummonerDied(summoner, skillProp));
        Object.GetEventController().SetEventListener("die", this, _ => m_state = STATE.DEATH);
        Object.GetCombatController().StartStateSkill();
        keep_time = skillProp.GetFloat("summon_keep_time");
        m_state = STATE.IDLE;
        m_overTime = GetTime() + keep_time;
    }

    public void CheckFreeze(XEvent e) => this.SyncFreeze();

    protected override void OnLogicFrameUpdate()
    {
        if (m_state == STATE.IDLE && IsSelfDestroy() && GetTime() > m_overTime)
            OnDeath();
    }

    protected override void OnDestroyed()
    {
        if (!GlobalManager.isQuitting)
            CombatFreezeManager.instance.RemoveListener(this, CheckFreeze);
    }

    private void OnSummonerDied(SceneObject summoner, JsonTree skillProp)
    {
        var rule = (SUMMON_DIE_TYPE)skillProp.GetInt("summon_die");
        if (!Enum.IsDefined(rule))
            GlobalManager.LogException(
                new FormatException("unknown summon die type:skill id:" + skillProp.GetString("id")));
        else if (rule == SUMMON_DIE_TYPE.KILL_WHEN_SUMMON_DIE
            || (rule == SUMMON_DIE_TYPE.KILL_WHEN_HERO_SUMMON_DIE
                && summoner.GetPropController().GetString("type") is "hero" or "master"))
            OnDeath();
    }

    private void OnDeath()
    {
        m_state = STATE.DEATH;
        Object.GetBehaviorController().GotoState("Death");
    }
}
