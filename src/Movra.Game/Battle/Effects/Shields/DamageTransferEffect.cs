namespace Movra.Game;

/// <summary>Transfers a share of the damage that the caster takes to the affected unit, one logic step later.</summary>
public sealed class DamageTransferEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart()
    {
        if (m_attacker.IsAlive())
            Listen(m_attacker.GetEventController(), "damage_modify", TransferDamage);
        else
            Stop();
    }

    private void TransferDamage(XEvent e)
    {
        if (!m_master.IsAlive())
            return;
        var hit = DamageCalContext.FromEvent(e);
        var transferred = (int)MathF.Floor(Math.Min(hit.value, Value * hit.value));
        hit.value -= transferred;
        if (transferred >= 1)
            m_master.GetEffectController().NextFrame(_ => DoDirectDamage(m_master, transferred, GetDamageType()));
    }
}
