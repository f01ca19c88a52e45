namespace Movra.Game;

/// <summary>
/// Something flies from its bearer to its sender; its arrival ends the effect, and so sets off its end effects.
/// </summary>
public sealed class CastFxToSender(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart()
    {
        if (m_attacker.IsAlive())
            Shoot("start_fx_id", m_master, m_master.GetPosition(), m_attacker, _ => Stop());
    }
}
