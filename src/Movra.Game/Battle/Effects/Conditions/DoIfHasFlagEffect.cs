namespace Movra.Game;

/// <summary>
/// Applies effects to the affected unit if it has the mark "condition_effect_id". With "is_remove_flag" it then removes
/// the mark.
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
