namespace Movra.Game;

/// <summary>Several effects under one id, for its bearer and for its sender.</summary>
public sealed class CompositeEffect(JsonTree prop) : OneShotEffect(prop)
{
    protected override void Act()
    {
        AddEffectsTo(m_master);
        AddEffectsTo(m_attacker, "attacker_attach_effect_id");
    }
}
