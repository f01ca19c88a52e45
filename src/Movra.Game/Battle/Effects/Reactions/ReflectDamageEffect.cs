namespace Movra.Game;

/// <summary>Cancels every hit on the affected unit and deals "depth" times its damage to the attacker.</summary>
public sealed class ReflectDamageEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart() => Listen("damage_modify", do_reflect_damage);

    private void do_reflect_damage(XEvent e)
    {
        var hit = DamageCalContext.FromEvent(e);
        var attacker = e.ps.GetSceneObject("attacker");
        if (attacker == m_master)
            return;
        var reflected = (Depth * hit.value).Rounded();
        DoReflectDirectDamage(attacker, reflected, hit.damageType);
        AddEffectsTo(attacker);
        hit.value = 0;
        m_master.FlowText("flow_reflect_dmg", reflected);
    }
}
