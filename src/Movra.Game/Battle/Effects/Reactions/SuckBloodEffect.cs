namespace Movra.Game;

/// <summary>Heals the affected unit by "percent" of the damage that its next "count" hits deal.</summary>
public sealed class SuckBloodEffect(JsonTree prop) : XObjectEffect(prop)
{
    private int m_count = prop.GetInt("count");

    protected override void OnStart() => Listen("do_damage_modify", e =>
    {
        if (m_count-- < 1
            || (m_prop.GetFloat("percent") * DamageCalContext.FromEvent(e).value)
                .Rounded() is not (>= 1 and var amount))
            return;
        RestoreHealth(m_master, amount);
        if (m_attacker != null)
            m_attacker.FlowText("flow_suck_blood", amount, "+");
    });
}
