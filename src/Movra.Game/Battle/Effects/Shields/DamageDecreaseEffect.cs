namespace Movra.Game;

/// <summary>A shield that absorbs damage and does nothing else.</summary>
public sealed class DamageDecreaseEffect(JsonTree prop)
    : ShieldEffect(prop, "decrease_damage", !prop.GetBool("is_decrease_has_not_limit"))
{
    protected override void OnAbsorbed(float amount)
    {
        if (IsLimited)
            ShowAbsorbed(amount);
        else
            m_master.FlowText(IsPhysical ? "flow_block_physical_dmg" : "flow_block_magic_dmg");
    }
}
