namespace Movra.Game;

/// <summary>A shield that heals its bearer by a share of what it takes.</summary>
public sealed class DamageToHpEffect(JsonTree prop)
    : ShieldEffect(prop, "damage_to_hp", prop.GetBool("is_decrease_damage_limit", true))
{
    protected override void OnAbsorbed(float amount)
    {
        if ((amount * m_prop.GetFloat("percent")).Rounded() is not (> 0 and var gain))
            return;
        GiveBack(m_master, gain);
        m_master.FlowText("flow_damage_to_hp", gain, "+");
    }
}
