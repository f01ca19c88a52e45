namespace Movra.Game;

/// <summary>Applies several effects at once, to the affected unit and to the caster.</summary>
public sealed class CompositeEffect(JsonTree prop) : OneShotEffect(prop)
{
    protected override void Act()
    {
        AddEffectsTo(m_master);
        AddEffectsTo(m_attacker, "attacker_attach_effect_id");
    }
}
