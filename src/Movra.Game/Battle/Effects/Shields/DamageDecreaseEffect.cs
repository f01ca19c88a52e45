namespace Movra.Game;

/// <summary>A shield of an amount, or of a share of the health that its bearer has when it is cast.</summary>
public sealed class DamageDecreaseEffect : ShieldEffect
{
    public DamageDecreaseEffect(JsonTree prop) : base(prop, "decrease_damage", !prop.GetBool("is_decrease_has_not_limit"))
    {
        if ((UNIT)prop.GetInt("unit") == UNIT.PERCENT)
            m_decreaseValue *= prop.GetInt("base_current_hp") == 1 ? Combat.GetHP() : Combat.GetMaxHP();
    }

    protected override void OnAbsorbed(float amount)
    {
        if (IsLimited)
            ShowAbsorbed(amount);
        else
            m_master.Flow(IsPhysical ? "flow_block_physical_dmg" : "flow_block_magic_dmg");
    }
}
