namespace Movra.Game;

/// <summary>
/// Cancels the damage of every hit on the affected unit, and deals "depth" times that damage to the attacker.
/// </summary>
public sealed class ReflectDamageEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart() => Listen("damage_modify", do_reflect_damage);

    private void do_reflect_damage(XEvent e)
    {
        var hit = DamageCalContext.FromEvent(e);
        var enemy = e.ps.GetSceneObject("attacker");
        if (enemy == m_master)
            return;
        var reflected = (Depth * hit.value).Rounded();
        DoReflectDirectDamage(enemy, reflected, hit.damageType);
        AddEffectsTo(enemy);
        hit.value = 0;
        m_master.FlowText("flow_reflect_dmg", reflected);
    }
}
