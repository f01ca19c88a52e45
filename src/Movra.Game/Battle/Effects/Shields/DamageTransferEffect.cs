namespace Movra.Game;

/// <summary>Makes the affected unit take a share of the sender's damage, one step later.</summary>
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
        var moved = (int)MathF.Floor(Math.Min(hit.value, Value * hit.value));
        hit.value -= moved;
        if (moved >= 1)
            m_master.GetEffectController().NextFrame(_ => DoDirectDamage(m_master, moved, GetDamageType()));
    }
}
