namespace Movra.Game;

/// <summary>
/// Base of effects that change one of the affected unit's values while they last. Changes to health and rage aren't
/// undone when the effect ends.
/// </summary>
public abstract class NumericEffect(JsonTree prop) : XObjectEffect(prop)
{
    private float m_addedValue;

    protected string ValueName => m_prop.GetString("numeric_type");

    protected abstract bool IsPercent { get; }

    /// <summary>
    /// Returns the amount that an effect's row adds at a level. Unless it is a percentage, it includes a share of one
    /// of the caster's values.
    /// </summary>
    public static float GetAmount(JsonTree row, int level, JsonTree senderValues)
    {
        var senderShare = (UNIT)row.GetInt("unit") == UNIT.PERCENT
            ? 0 : Math.Max(0, row.GetFloat("base_percent_added"));
        return GetAddValue(row, level)
            + senderShare * senderValues.GetFloat(
                row.GetString("base_percent_property", row.GetString("numeric_type")));
    }

    public static bool IsDebuff(JsonTree row) => row.GetInt("buff_type") == 2;

    /// <summary>Shows nothing, because OnStart shows the changed value instead of the effect's name.</summary>
    public sealed override void FlowTip()
    {
    }

    protected abstract float ComputeAmount();

    protected sealed override void OnStart()
    {
        var amount = ComputeAmount();
        if (!m_prop.GetBool("not_flow_tip"))
            Avatar.FlowBuffText(ValueName, !IsDebuff(m_prop), m_prop.GetString("prefix_text"), amount,
                m_prop.GetFloat("flow_effect_delay"));
        var signedAmount = IsDebuff(m_prop) ? -amount : amount;
        if (ValueName is "hp" or "rage")
            ChangeHealthOrRage(signedAmount);
        else
            AddValue(m_addedValue = signedAmount);
    }

    protected sealed override void OnStop()
    {
        if (m_addedValue != 0 && !m_prop.GetBool("forever") && m_master.IsAlive())
            AddValue(-m_addedValue);
        base.OnStop();
    }

    // Changes health or rage, but keeps it between 0 and its maximum.
    private void ChangeHealthOrRage(float amount)
    {
        var properties = m_master.GetPropController();
        var current = properties.GetFloat(ValueName);
        var max = ValueName == "hp" ? Combat.GetMaxHP() : Combat.GetMaxRage();
        properties.SetInt(ValueName, Math.Clamp(current + (IsPercent ? current * amount : amount), 0, max).Rounded());
    }

    private void AddValue(float amount)
    {
        (IsPercent ? Combat.GetEcpPercent() : Combat.GetEcp()).AddFloat(ValueName, amount);
        m_master.FireEvent((IsPercent ? "e_cp_p." : "e_cp.") + ValueName, JsonTree.Empty);
    }
}
