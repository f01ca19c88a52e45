namespace Movra.Game;

/// <summary>Heals do nothing for its bearer.</summary>
public sealed class CanNotBeHealEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void Switch(bool on) => m_master.GetPropController().SetBool("can_not_be_heal", on);
}
