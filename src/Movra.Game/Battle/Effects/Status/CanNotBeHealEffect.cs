namespace Movra.Game;

/// <summary>Prevents the affected unit from being healed.</summary>
public sealed class CanNotBeHealEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void SetStatus(bool on) => m_master.GetPropController().SetBool("can_not_be_heal", on);
}
