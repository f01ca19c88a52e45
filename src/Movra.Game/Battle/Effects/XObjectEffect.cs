namespace Movra.Game;

/// <summary>
/// An effect on a unit. Its hits and heals count as those of the caster, the unit that caused the effect.
/// </summary>
public partial class XObjectEffect : XEffect
{
    protected readonly SceneObject m_master;

    /// <summary>
    /// The caster's values and skill at the time when the effect was created. They remain available after the caster's
    /// death.
    /// </summary>
    protected readonly AttackContext m_source;

    private List<(EventController Bus, Component Owner, string Name, CsCallbackFunc Call)>? m_listeners;
    private string m_fxUID = "";
    private string m_flyFxUID = "";

    public XObjectEffect(JsonTree prop) : base(prop)
    {
        m_master = prop.GetSceneObject("master")!;
        m_source = EffectBuilder.ReadAttackContext(prop);
        if (m_attacker == null)
            Log.Info($"attacker is null!{effectID}");
        m_attacker_cp = m_attacker != null
            ? m_attacker.GetCombatController().GetCombatProps()
            : m_source.attackerNakedNcp;
    }

    protected static BattleState Battle => GlobalManager.instance.currentBattleState!;

    /// <summary>The caster's combat values.</summary>
    protected JsonTree m_attacker_cp { get; }

    protected JsonTree m_skillProp => m_source.skillProp;

    protected CombatController Combat => m_master.GetCombatController();

    protected BehaviorController Behavior => m_master.GetBehaviorController();

    protected FormationController Team => GlobalManager.instance.GetCurrentFormationController(m_master)!;

    protected AvatarController Avatar => m_master.GetAvatarController();

    /// <returns>Whether the effect is active after the call.</returns>
    public sealed override bool Start()
    {
        base.Start();
        if (!m_master.IsAlive())
            return false;
        AddFx();
        FlowTip();
        OnStart();
        return state != STATE.STOPPED;
    }

    /// <summary>Shows the visual effect "fx_id", if there is one.</summary>
    public virtual void AddFx()
    {
        if (m_prop.GetString("fx_id") is not { Length: > 0 } id)
            return;
        var type = FxHelper.TypeOf(id);
        if (type == "scene")
            FxHelper.CreateSceneFx(id, m_master.GetPosition(), m_attacker);
        else if (!FxHelper.IsFlyFx(type) && !FxHelper.IsFlyColliderFx(type) && !FxHelper.IsChainFx(type))
            m_fxUID = Avatar.AddFX(m_attacker, id, m_belongSkillID, keep_time);
        else if (m_attacker.IsAlive())
            m_flyFxUID = UidOf(
                FxHelper.CreateFlyFx(id, m_attacker, m_attacker.GetPosition(), m_master, m_master.GetPosition()));
    }

    public void RemoveFx()
    {
        if (m_fxUID != "" && m_master.IsAlive())
            Avatar.RemoveFX(m_fxUID);
        if (m_flyFxUID != "")
            ObjectBuilder.DestroyFxEffect(m_flyFxUID);
    }

    /// <summary>Shows the text "flow_tip", if there is one, rising from the affected unit.</summary>
    public virtual void FlowTip()
    {
        if (!m_prop.GetBool("not_flow_tip") && m_prop.GetString("flow_tip") is { Length: > 0 } tip
            && m_master.IsAlive())
            Avatar.FlowObjectEffectText(tip, m_prop.GetString("flow_color"));
    }

    /// <summary>Applies another effect to a unit, with the same caster.</summary>
    /// <returns>The new effect's uid, or an empty string if it was refused.</returns>
    public string AddObjectEffectTo(SceneObject? target, string id)
    {
        if (!target.IsAlive())
            return "";
        var source = m_source;
        if (m_attacker != null
            && ConfigManager.GetConfig("effect", id)?.GetString("skill_id") is { Length: > 0 } skillId)
            source.skillProp = m_attacker.GetCombatController().GetSkillProp(skillId) ?? m_skillProp;
        return EffectBuilder.AddEffect(target, EffectBuilder.CreateContext(id, target, source));
    }

    /// <summary>
    /// Returns a number from this effect's parameters. If it is missing, searches the parameters of the effects that
    /// led to this one.
    /// </summary>
    public int GetIntInContext(string key, int defaultValue)
    {
        for (var context = m_prop; context != null; context = context.GetSubJsonTree("last_effect_ctx"))
            if (context.ContainsKey(key))
                return context.GetInt(key);
        return defaultValue;
    }

    /// <summary>Called when the effect starts on a living unit, so that subclasses can act.</summary>
    protected virtual void OnStart()
    {
    }

    protected override void OnStop()
    {
        foreach (var (bus, owner, name, call) in m_listeners ?? [])
            bus.RemoveEventListener(name, owner, call);
        m_listeners = null;
        RemoveFx();
        AddEffectsTo(m_master, "end_effect");
        AddEffectsTo(m_attacker, "end_effect_sender");
    }

    /// <summary>Listens to an event of the affected unit until the effect stops.</summary>
    protected void Listen(string name, CsCallbackFunc call) => Listen(m_master.GetEventController(), name, call);

    protected void Listen(EventController events, string name, CsCallbackFunc call)
    {
        var owner = m_master.GetPropController();
        (m_listeners ??= []).Add((events, owner, name, call));
        events.SetEventListener(name, owner, call);
    }

    /// <summary>Applies the effects that are listed in a column of this effect's row to a unit.</summary>
    protected void AddEffectsTo(SceneObject? target, string column = "attach_effect_id")
    {
        foreach (var id in m_prop.GetStringList(column))
            AddObjectEffectTo(target, id);
    }

    /// <summary>
    /// Returns the two numbers of cells in "radius". Call this in the constructor: if the numbers are missing, the
    /// exception prevents the effect from being created.
    /// </summary>
    protected static (int, int) GetExtent(JsonTree row) =>
        row.GetIntList("radius") is [var first, var second, ..]
            ? (first, second)
            : throw new FormatException("\"radius\" needs two numbers");

    /// <summary>
    /// Finds units in a rectangle of cells around a point. <paramref name="camp"/> is relative to the affected unit.
    /// </summary>
    protected List<SceneObject> FindInRect(TARGET_CAMP camp, Vector3 center, (int Width, int Length) extent,
        int max) =>
            ObjectSearcher.FindXObjectsByRect(Combat.camp, camp, center, extent.Width, extent.Length, null,
                max, m_master);
}
