namespace Movra.Game;

/// <summary>The usual buff or debuff: an amount, or a share of the bearer's naked value.</summary>
public sealed class ObjectNumericEffect(JsonTree prop) : NumericEffect(prop)
{
    protected override bool IsPercent => (UNIT)m_prop.GetInt("unit") == UNIT.PERCENT;

    protected override float Amount() => AmountOf(m_prop, effectLevel, m_attacker_cp);
}
