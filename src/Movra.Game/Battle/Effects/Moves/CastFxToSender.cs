namespace Movra.Game;

/// <summary>
/// Sends a projectile from the affected unit to the sender. When it arrives, the effect ends and triggers its end
/// effects.
/// </summary>
public sealed class CastFxToSender(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart()
    {
        if (m_attacker.IsAlive())
            Shoot("start_fx_id", m_master, m_master.GetPosition(), m_attacker, _ => Stop());
    }
}
