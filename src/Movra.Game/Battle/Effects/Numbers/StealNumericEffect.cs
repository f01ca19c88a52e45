namespace Movra.Game;

/// <summary>
/// Transfers part of a value from the affected unit to the sender, "count" times. Returns everything one interval after
/// the last transfer.
/// </summary>
public sealed class StealNumericEffect(JsonTree prop) : TickingEffect(prop)
{
    private int m_count = prop.GetInt("count");
    private float m_added;

    protected override float Interval => keep_time / m_prop.GetInt("count");

    private string Key => m_prop.GetString("numeric_type");

    protected override void OnStart()
    {
        if (!m_attacker.IsAlive())
            Stop();
    }

    protected override void Tick()
    {
        if (m_count-- < 1)
        {
            Stop();
            return;
        }
        var amount = Value * ((UNIT)m_prop.GetInt("unit") == UNIT.PERCENT ? Combat.GetCombatProps().GetFloat(Key) : 1);
        m_added += amount;
        TransferValue(amount);
        if (m_prop.GetBool("not_flow_tip"))
            return;
        View.FlowBuffText(Key, false, "", amount);
        if (m_attacker.IsAlive())
            m_attacker.GetAvatarController().FlowBuffText(Key, true, "", amount);
    }

    protected override void OnStop()
    {
        base.OnStop();
        TransferValue(-m_added);
    }

    private void TransferValue(float amount)
    {
        Add(m_master, -amount);
        Add(m_attacker, amount);
    }

    private void Add(SceneObject? unit, float amount)
    {
        if (unit == null || amount == 0)
            return;
        unit.GetCombatController().GetEcp().AddFloat(Key, amount);
        unit.FireEvent("e_cp", JsonTree.Empty);
    }
}
