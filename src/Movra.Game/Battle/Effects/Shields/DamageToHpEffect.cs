namespace Movra.Game;

/// <summary>A shield that heals the affected unit by a share of the absorbed damage.</summary>
public sealed class DamageToHpEffect(JsonTree prop)
    : ShieldEffect(prop, "damage_to_hp", prop.GetBool("is_decrease_damage_limit", true))
{
    protected override void OnAbsorbed(float amount)
    {
        if ((amount * m_prop.GetFloat("percent")).Rounded() is not (> 0 and var gain))
            return;
        RestoreHealth(m_master, gain);
        m_master.FlowText("flow_damage_to_hp", gain, "+");
    }
}
