namespace Movra.Game;

/// <summary>Its bearer's next "count" hits heal him by a "percent" of their damage.</summary>
public sealed class SuckBloodEffect(JsonTree prop) : XObjectEffect(prop)
{
    private int m_count = prop.GetInt("count");

    protected override void OnStart() => Listen("do_damage_modify", e =>
    {
        if (m_count-- < 1
            || (m_prop.GetFloat("percent") * DamageCalContext.Of(e).value).Rounded() is not (>= 1 and var amount))
            return;
        GiveBack(m_master, amount);
        if (m_attacker != null)
            m_attacker.FlowText("flow_suck_blood", amount, "+");
    });
}
