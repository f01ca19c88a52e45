namespace Movra.Game;

/// <summary>The usual buff or debuff: changes one of the affected unit's values by an amount or a percentage.</summary>
public sealed class ObjectNumericEffect(JsonTree prop) : NumericEffect(prop)
{
    protected override bool IsPercent => (UNIT)m_prop.GetInt("unit") == UNIT.PERCENT;

    protected override float ComputeAmount() => GetAmount(m_prop, effectLevel, m_attacker_cp);
}
