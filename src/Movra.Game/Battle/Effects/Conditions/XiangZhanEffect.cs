namespace Movra.Game;

/// <summary>Applies effects to the affected unit if it already has the effect "condition_effect_id".</summary>
public class XiangZhanEffect(JsonTree prop) : OneShotEffect(prop)
{
    protected sealed override void Act()
    {
        var flag = m_prop.GetString("condition_effect_id");
        if (m_master.IsAlive() && m_master.GetEffectController().GetEffectCount(flag) > 0)
            OnFound(flag);
    }

    protected virtual void OnFound(string flag) => AddEffectsTo(m_master);
}
