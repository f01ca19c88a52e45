namespace Movra.Game;

/// <summary>
/// Transfers part of one of the affected unit's values to the caster, "count" times. Gives everything back one interval
/// after the last transfer.
/// </summary>
public sealed class StealNumericEffect(JsonTree prop) : TickingEffect(prop)
{
    private int m_remainingCount = prop.GetInt("count");
    private float m_stolen;

    protected override float Interval => keep_time / m_prop.GetInt("count");

    private string ValueName => m_prop.GetString("numeric_type");

    protected override void OnStart()
    {
        if (!m_attacker.IsAlive())
            Stop();
    }

    protected override void Tick()
    {
        if (m_remainingCount-- < 1)
        {
            Stop();
            return;
        }
        var amount =
            Value * ((UNIT)m_prop.GetInt("unit") == UNIT.PERCENT ? Combat.GetCombatProps().GetFloat(ValueName) : 1);
        m_stolen += amount;
        TransferValue(amount);
        if (m_prop.GetBool("not_flow_tip"))
            return;
        Avatar.FlowBuffText(ValueName, false, "", amount);
        if (m_attacker.IsAlive())
            m_attacker.GetAvatarController().FlowBuffText(ValueName, true, "", amount);
    }

    protected override void OnStop()
    {
        base.OnStop();
        TransferValue(-m_stolen);
    }

    private void TransferValue(float amount)
    {
        ChangeValue(m_master, -amount);
        ChangeValue(m_attacker, amount);
    }

    private void ChangeValue(SceneObject? unit, float amount)
    {
        if (unit == null || amount == 0)
            return;
        unit.GetCombatController().GetEcp().AddFloat(ValueName, amount);
        unit.FireEvent("e_cp", JsonTree.Empty);
    }
}
