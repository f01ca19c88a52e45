namespace Movra.Game;

/// <summary>Kills the affected unit if it has less than "percent" of its maximum health.</summary>
public sealed class KillPercentEffect(JsonTree prop) : OneShotEffect(prop)
{
    private float kill_percent => m_prop.GetFloat("percent");

    protected override void Act()
    {
        if (!m_attacker.IsAlive() || Combat.GetHpRatio() >= kill_percent)
            return;
        DoDirectDamage(m_master, Combat.GetHP(), GetDamageType());
        FlowTip();
    }
}
