namespace Movra.Game;

/// <summary>Adds a multiple of one of the caster's values to the same value of the affected unit.</summary>
public sealed class ObjectNumericBaseAttackerEffect(JsonTree prop) : NumericEffect(prop)
{
    protected override bool IsPercent => false;

    protected override float ComputeAmount() => Value * m_attacker_cp.GetFloat(ValueName);
}
