namespace Movra.Game;

/// <summary>
/// Base of effects that change one of the affected unit's values while they last. Changes to health and rage aren't
/// undone when the effect ends.
/// </summary>
public abstract class NumericEffect(JsonTree prop) : XObjectEffect(prop)
{
    private float m_addValue;

    protected string Key => m_prop.GetString("numeric_type");

    protected abstract bool IsPercent { get; }

    /// <summary>
    /// Returns the amount that a row adds: its value at a level and, unless that is a percentage, a share of one of the
    /// sender's values.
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
            View.FlowBuffText(Key, !IsDebuff(m_prop), m_prop.GetString("prefix_text"), amount,
                m_prop.GetFloat("flow_effect_delay"));
        var signed = IsDebuff(m_prop) ? -amount : amount;
        if (Key is "hp" or "rage")
            ChangeHealthOrRage(signed);
        else
            AddValue(m_addValue = signed);
    }

    protected sealed override void OnStop()
    {
        if (m_addValue != 0 && !m_prop.GetBool("forever") && m_master.IsAlive())
            AddValue(-m_addValue);
        base.OnStop();
    }

    // Changes health or rage within its limits. A rage skill requires exactly the full bar.
    private void ChangeHealthOrRage(float amount)
    {
        var store = m_master.GetPropController();
        var now = store.GetFloat(Key);
        var max = Key == "hp" ? Combat.GetMaxHP() : Combat.GetMaxRage();
        store.SetInt(Key, Math.Clamp(now + (IsPercent ? now * amount : amount), 0, max).Rounded());
    }

    private void AddValue(float amount)
    {
        (IsPercent ? Combat.GetEcpPercent() : Combat.GetEcp()).AddFloat(Key, amount);
        m_master.FireEvent((IsPercent ? "e_cp_p." : "e_cp.") + Key, JsonTree.Empty);
    }
}
