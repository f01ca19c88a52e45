namespace Movra.Game;

/// <summary>
/// One skill of one unit: its state, whether it can be used, and the bonuses that apply only to this skill.
/// </summary>
public abstract class SkillObject : XPauseable
{
    protected readonly CombatController m_combatCtrl;
    protected readonly PropController m_propCtrl;

    private readonly Dictionary<string, XEffect> m_bonuses = [];
    private readonly List<(string Name, CsCallbackFunc Call)> m_listeners = [];
    private float m_startTime;

    protected SkillObject(CombatController combatCtrl, string skillID)
    {
        (m_combatCtrl, SkillID, unitObject) = (combatCtrl, skillID, combatCtrl.Object);
        m_propCtrl = unitObject.GetPropController();
        master = m_propCtrl.GetObject("actor") as SceneObject;
        skillProp = combatCtrl.GetSkillProp(skillID)
            ?? throw new KeyNotFoundException("fail to find skill prop " + skillID);
        skillProp["e_cp"] = new JsonTree();
        skillProp["e_cp_p"] = new JsonTree();
        foreach (var id in skillProp.GetStringList("skill_effect_id"))
            AddSkillNumberEffect(unitObject, skillID, skillProp.GetInt("level", 1), id);
        state = STATE.IDLE;
    }

    public enum STATE
    {
        NONE,
        STARTED,
        IDLE,
    }

    public STATE state { get; protected set; }

    public string SkillID { get; }

    public SceneObject unitObject { get; }

    /// <summary>The object that represents the unit's side.</summary>
    public SceneObject? master { get; }

    public JsonTree skillProp { get; }

    /// <summary>How often the skill has been cast.</summary>
    public int useCount { get; protected set; }

    public virtual bool Start(Vector3 refPos)
    {
        var now = BattleTimeMgr.instance.GetTime();
        if (state != STATE.IDLE)
            GlobalManager.LogError(
                $"wrong state {state}, skill_id {SkillID}, hero {m_propCtrl.GetString("id")},"
                + $"can use {IsCanUse()},st {m_startTime},n_t {now}");
        (state, m_startTime) = (STATE.STARTED, now);
        return true;
    }

    public virtual void End()
    {
        if (state != STATE.STARTED)
            GlobalManager.LogError($"skill end state error:{state} id:{SkillID}");
        state = STATE.IDLE;
    }

    /// <summary>Called in every logic step.</summary>
    public virtual void Update()
    {
    }

    /// <summary>
    /// Whether the skill can be used now. Changes nothing and uses no random numbers, so screens may call this at any
    /// time.
    /// </summary>
    public virtual bool IsCanUse() => true;

    public bool IsShouldBeFreeze() => CombatFreezeManager.IsShouldBeFreeze(unitObject, SkillID);

    /// <summary>Adds a bonus that applies only to this skill.</summary>
    /// <returns>The uid with which the bonus can be removed; empty if it couldn't be created.</returns>
    public string AddSkillNumberEffect(SceneObject? sender, string belongSkillID, int level, string effectID)
    {
        var context = JsonTree.Create(
            "sender", sender, "belong_skill_id", belongSkillID, "prop", skillProp, "level", level,
            "effect_id", effectID);
        if (EffectBuilder.CreateSkillNumberEffect(context) is not { } effect)
            return "";
        m_bonuses[effect.uid] = effect;
        effect.Start();
        return effect.uid;
    }

    public void RemoveEffect(string uid)
    {
        if (m_bonuses.Remove(uid, out var effect))
            effect.Stop();
    }

    public void AddInitEffects()
    {
        foreach (var id in skillProp.GetStringList("init_effect_id"))
            unitObject.GetEffectController().AddEffect(unitObject, skillProp,
                JsonTree.Create("effect_id", id, "must_be_hit", true));
    }

    /// <summary>Stops listening to the unit's events. Called when the unit's skills are replaced.</summary>
    public void Dispose()
    {
        foreach (var (name, call) in m_listeners)
            unitObject.GetEventController().RemoveEventListener(name, m_propCtrl, call);
        m_listeners.Clear();
    }

    protected void Listen(string name, CsCallbackFunc call)
    {
        m_listeners.Add((name, call));
        unitObject.GetEventController().SetEventListener(name, m_propCtrl, call);
    }

    /// <summary>
    /// Returns whether the unit's health is above (type 1) or below (type -1) the threshold in the skill's row, or null
    /// for any other "hp_condition_type".
    /// </summary>
    protected bool? IsHealthInZone() => skillProp.GetFloat("hp_condition_type") switch
    {
        1 => m_combatCtrl.GetHpRatio() > skillProp.GetFloat("hp_condition_percent"),
        -1 => m_combatCtrl.GetHpRatio() < skillProp.GetFloat("hp_condition_percent"),
        _ => null,
    };
}
