namespace Movra.Game;

/// <summary>
/// Base of effects that change the hits on a unit. If a unit has several, the newest effect changes the hit first.
/// </summary>
/// <param name="baseType">The "numeric_type" that stands for all hits. With the prefix "physical_" or "magical_", it
/// only stands for hits of that type.</param>
public abstract class HitModifierEffect(JsonTree prop, string baseType) : XObjectEffect(prop)
{
    private readonly string m_numericType = prop.GetString("numeric_type");

    protected bool IsPhysical => m_numericType.StartsWith("physical_", StringComparison.Ordinal);

    protected abstract void Modify(DamageCalContext hit);

    protected override void OnStart()
    {
        var affectsAll = AffectsAllHits(m_numericType);
        var affectsPhysical = m_numericType == "physical_" + baseType;
        var affectsMagical = m_numericType == "magical_" + baseType;
        Listen("damage_modify", e =>
        {
            var hit = DamageCalContext.FromEvent(e);
            if (affectsAll || (affectsPhysical && hit.damageType == DAMAGE_TYPE.PHYSICAL_ATTACK)
                || (affectsMagical && hit.damageType == DAMAGE_TYPE.MAGICAL_ATTACK))
                Modify(hit);
        });
    }

    protected virtual bool AffectsAllHits(string type) => type == baseType;

    /// <summary>
    /// Shows the absorbed damage. Shows nothing if a newer effect has already absorbed the whole hit.
    /// </summary>
    protected void ShowAbsorbed(float amount)
    {
        if (amount >= 1)
            m_master.FlowText(IsPhysical ? "flow_absorb_physical_dmg" : "flow_absorb_magic_dmg", (int)amount);
    }
}
