namespace Movra.Game;

/// <summary>Adds a multiple of the sender's value to the bearer's.</summary>
public sealed class ObjectNumericBaseAttackerEffect(JsonTree prop) : NumericEffect(prop)
{
    protected override bool IsPercent => false;

    protected override float Amount() => Value * m_attacker_cp.GetFloat(Key);
}
