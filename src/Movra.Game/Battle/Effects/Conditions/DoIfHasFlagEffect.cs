namespace Movra.Game;

/// <summary>
/// Lays effects on a bearer of the mark "condition_effect_id", and with "is_remove_flag" uses the mark up.
/// </summary>
public sealed class DoIfHasFlagEffect(JsonTree prop) : XiangZhanEffect(prop)
{
    protected override void OnFound(string flag)
    {
        base.OnFound(flag);
        if (m_prop.GetBool("is_remove_flag"))
            m_master.GetEffectController().RemoveEffects(flag);
    }
}
