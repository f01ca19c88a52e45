namespace Movra.Game;

/// <summary>
/// Applies effects to the affected unit if it has the effect "condition_effect_id". With "is_remove_flag", also removes
/// that effect.
/// </summary>
public sealed class DoIfHasFlagEffect(JsonTree prop) : XiangZhanEffect(prop)
{
    protected override void OnFound(string effectId)
    {
        base.OnFound(effectId);
        if (m_prop.GetBool("is_remove_flag"))
            m_master.GetEffectController().RemoveEffects(effectId);
    }
}
