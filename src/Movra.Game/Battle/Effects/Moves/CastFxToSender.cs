namespace Movra.Game;

/// <summary>Sends a projectile from the affected unit to the caster, and ends when the projectile arrives.</summary>
public sealed class CastFxToSender(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart()
    {
        if (m_attacker.IsAlive())
            Shoot("start_fx_id", m_master, m_master.GetPosition(), m_attacker, _ => Stop());
    }
}
