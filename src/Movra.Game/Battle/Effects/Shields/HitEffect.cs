namespace Movra.Game;

/// <summary>
/// Base of effects that change the hits on the affected unit. "numeric_type" selects the type of hits. The newest
/// effect acts first.
/// </summary>
/// <param name="kind">The "numeric_type" for all hits. With the prefix "physical_" or "magical_", it selects only hits
/// of that type.</param>
public abstract class HitEffect(JsonTree prop, string kind) : XObjectEffect(prop)
{
    private readonly string m_type = prop.GetString("numeric_type");

    protected bool IsPhysical => m_type.StartsWith("physical_", StringComparison.Ordinal);

    protected abstract void Modify(DamageCalContext hit);

    protected override void OnStart()
    {
        var all = IsForAll(m_type);
        var physical = m_type == "physical_" + kind;
        var magical = m_type == "magical_" + kind;
        Listen("damage_modify", e =>
        {
            var hit = DamageCalContext.FromEvent(e);
            if (all || (physical && hit.damageType == DAMAGE_TYPE.PHYSICAL_ATTACK)
                || (magical && hit.damageType == DAMAGE_TYPE.MAGICAL_ATTACK))
                Modify(hit);
        });
    }

    protected virtual bool IsForAll(string type) => type == kind;

    protected void ShowAbsorbed(float amount) =>
        m_master.FlowText(IsPhysical ? "flow_absorb_physical_dmg" : "flow_absorb_magic_dmg", (int)amount);
}
