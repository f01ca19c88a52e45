namespace Movra.Game;

/// <summary>Manages the effects on a unit. A new effect starts in the next logic step.</summary>
public sealed class EffectController : XBattleSmartBehaviour, IEnumerable<XEffect>
{
    private readonly SortedList<string, XEffect> m_effects = new(StringComparer.Ordinal);
    private readonly List<XEffect> m_waitingEffects = [];
    private readonly List<XEffect> m_startingEffects = [];

    public XEffect? GetEffect(string uid) => m_effects.GetValueOrDefault(uid);

    public IReadOnlyDictionary<string, XEffect> GetAllEffect() => m_effects;

    public int GetEffectCount() => m_effects.Count;

    public int GetEffectCount(string effectID) => m_effects.Values.Count(effect => effect.effectID == effectID);

    public int GetEffectCountByType(string effectType) =>
        m_effects.Values.Count(effect => effect.effectType == effectType);

    public string AddEffect(SceneObject source, JsonTree skill, string effectID) =>
        AddEffect(source, skill, JsonTree.Create("effect_id", effectID));

    /// <param name="effectProp">Contains the "effect_id" and any values that override the effect's row.</param>
    public string AddEffect(SceneObject source, JsonTree skill, JsonTree effectProp)
    {
        EffectBuilder.WriteAttackContext(effectProp, Object, AttackContext.Create(source, skill));
        return AddEffect(EffectBuilder.CreateEffect(effectProp));
    }

    /// <returns>The effect's uid, or an empty string if the effect was refused.</returns>
    public string AddEffect(XEffect? effect)
    {
        if (effect is null)
            return "";
        var behavior = Object.GetBehaviorController();
        var immunityText = behavior.isBati && EffectBuilder.IsBatiImmunityEffect(effect.effectID) ? "flow_bati"
            : behavior.isWudi && !EffectBuilder.IsBufEffect(effect.effectID) ? "flow_wudi"
            : null;
        if (immunityText != null)
        {
            Object.FlowText(immunityText);
            return "";
        }
        if (effect.overlayType switch { 1 => GetEffectCountByType(effect.effectType), 2 => GetEffectCount(
            effect.effectID), _ => 0 } > 0)
            return "";
        m_waitingEffects.Add(effect);
        return effect.uid;
    }

    /// <summary>Stops an effect, or cancels it if it hasn't started yet.</summary>
    public void RemoveEffect(string uid)
    {
        if (GetEffect(uid) is { } effect)
            Stop(effect);
        else
            m_waitingEffects.RemoveAll(waiting => waiting.uid == uid);
    }

    public void RemoveEffects(string effectID)
    {
        for (var i = 0; i < m_effects.Count; i++)
            if (GetEffectAt(i).effectID == effectID)
                Stop(GetEffectAt(i));
    }

    public void RemoveAllEffect(bool includeAdding = true)
    {
        for (var i = 0; i < m_effects.Count; i++)
            Stop(GetEffectAt(i));
        if (!includeAdding)
            return;
        m_waitingEffects.Clear();
        m_startingEffects.Clear();
    }

    /// <summary>Pauses or resumes the effects, depending on whether the battle is frozen.</summary>
    public void CheckFreeze(XEvent e)
    {
        this.SyncFreeze();
        for (var i = 0; i < m_effects.Count; i++)
            GetEffectAt(i).SetPaused(GetEffectAt(i).IsShouldBePause());
    }

    /// <summary>Starts, updates and removes effects now, without waiting for the next logic step.</summary>
    public void __UpdateStateImmediately() => OnLogicFrameUpdate();

    /// <summary>Writes the ids of all active effects to the log.</summary>
    public void PrintAllEffectIDs() =>
        Log.Info($"{Object.Name}:{string.Concat(this.Select(static effect => effect.effectID + ","))}");

    public IEnumerator<XEffect> GetEnumerator() => m_effects.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected override void OnStart() => CombatFreezeManager.instance.SetListener(this, CheckFreeze);

    protected override void OnLogicFrameUpdate()
    {
        for (var i = m_effects.Count - 1; i >= 0; i--)
            if (GetEffectAt(i).state == XEffect.STATE.STOPPED)
                m_effects.RemoveAt(i);
        StartAddedEffects();
        for (var i = 0; i < m_effects.Count; i++)
            if (GetEffectAt(i).state != XEffect.STATE.STOPPED)
                RunSafely(GetEffectAt(i), static effect => effect.SmartUpdate());
    }

    protected override void OnDestroyed()
    {
        if (!GlobalManager.isQuitting)
            CombatFreezeManager.instance.RemoveListener(this, CheckFreeze);
    }

    private static void Stop(XEffect effect) => RunSafely(effect, static effect => effect.Stop());

    /// <summary>Starts, updates or stops an effect. An exception ends only this effect.</summary>
    private static void RunSafely(XEffect effect, Action<XEffect> action)
    {
        try
        {
            action(effect);
        }
        catch (Exception ex)
        {
            CombatEx.LogFailure("effect", effect.effectID, ex);
            if (effect.state != XEffect.STATE.STOPPED)
                Stop(effect);
            effect.state = XEffect.STATE.STOPPED;
        }
    }

    private XEffect GetEffectAt(int index) => m_effects.GetValueAtIndex(index);

    // Starts the newest effects first. Effects that are added during this wait for the next logic step.
    private void StartAddedEffects()
    {
        m_startingEffects.AddRange(m_waitingEffects);
        m_waitingEffects.Clear();
        while (m_startingEffects is [.., var effect])
        {
            m_startingEffects.RemoveAt(m_startingEffects.Count - 1);
            if (Object.IsDead())
                continue;
            if (m_effects.TryAdd(effect.uid, effect))
                RunSafely(effect, static effect => effect.Start());
            else
                GlobalManager.LogError("effect add multi :id" + effect.effectID);
        }
    }
}
