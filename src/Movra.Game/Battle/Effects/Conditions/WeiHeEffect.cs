namespace Movra.Game;

/// <summary>Applies effects to the affected unit if it has less health than the caster.</summary>
public sealed class WeiHeEffect(JsonTree prop) : OneShotEffect(prop)
{
    protected override void Act()
    {
        if (m_attacker.IsAlive() && Combat.GetHP() < m_attacker.GetCombatController().GetHP())
            AddEffectsTo(m_master);
    }
}
