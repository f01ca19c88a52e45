namespace Movra.Game;

/// <summary>Applies effects to the affected unit if it has the effect "condition_effect_id".</summary>
public class XiangZhanEffect(JsonTree prop) : OneShotEffect(prop)
{
    protected sealed override void Act()
    {
        var requiredEffectId = m_prop.GetString("condition_effect_id");
        if (m_master.IsAlive() && m_master.GetEffectController().GetEffectCount(requiredEffectId) > 0)
            OnFound(requiredEffectId);
    }

    protected virtual void OnFound(string effectId) => AddEffectsTo(m_master);
}
