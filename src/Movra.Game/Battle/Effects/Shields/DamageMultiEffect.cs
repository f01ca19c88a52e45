namespace Movra.Game;

/// <summary>Multiplies the physical or magical damage that the affected unit takes.</summary>
public sealed class DamageMultiEffect(JsonTree prop) : HitModifierEffect(prop, "damage")
{
    protected override bool AffectsAllHits(string type) => false;

    protected override void Modify(DamageCalContext hit)
    {
        hit.value = (int)Math.Min(Value * hit.value,
            m_prop.GetInt("multi_dmg_limit") is > 0 and var limit ? limit : float.MaxValue);
        m_master.FlowText(
            IsPhysical ? "flow_mutil_physical_dmg" : "flow_mutil_magic_dmg",
            "X" + Value.ToString("G7", CultureInfo.InvariantCulture));
    }
}
